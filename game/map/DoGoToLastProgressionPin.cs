namespace Vantor;

/// <summary>Opens the map at the player's current progression pin.</summary>
public class DoGoToLastProgressionPin : Component
{
    /// <summary>True to skip the animations of new and upgraded pins.</summary>
    public bool immediate;
    public bool enterPin;
    public Action? callback;

    public void Dispatch() => HelperCore.GoToLastProgressionPin(immediate, enterPin, callback);
}
