namespace Vantor.UI;

/// <summary>Nothing answers: most likely the player's own connection is down.</summary>
public class UINoInternetError : UINetworkError
{
    protected override void Listen(Listeners listeners) => listeners.Add<TriggerNoInternetError>(_ => Open());
}
