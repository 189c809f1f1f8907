namespace Vantor;

/// <summary>Opens the map at the pin of the player's latest auction on the main trail.</summary>
public class DoGoToLastProgressionPin : Component
{
    /// <summary>True to skip the animations of new and changed pins when the map opens.</summary>
    public bool immediate;
    public bool enterPin;
    public Action? callback;

    public void Dispatch() => HelperCore.GoToLastProgressionPin(immediate, enterPin, callback);
}
