namespace Vantor;

/// <summary>Leads the player to the auction with which he goes on.</summary>
public class DoGoToLastProgressionPin : Component
{
    /// <summary>Without the way over the map.</summary>
    public bool immediate;
    public bool enterPin;
    public Action? callback;

    public void Dispatch() => HelperCore.GoToLastProgressionPin(immediate, enterPin, callback);
}
