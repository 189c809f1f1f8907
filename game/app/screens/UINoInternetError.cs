namespace Vantor.UI;

/// <summary>An error message for a missing internet connection.</summary>
public class UINoInternetError : UINetworkError
{
    protected override void AddErrorListener(Listeners listeners) => listeners.Add<TriggerNoInternetError>(_ => OpenErrorPopup());
}
