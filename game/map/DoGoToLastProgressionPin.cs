namespace Vantor;

/// <summary>Opens the map at the last unlocked pin of the main trail.</summary>
public class DoGoToLastProgressionPin : Component
{
    /// <summary>True to skip the animations of new and changed pins when the map opens.</summary>
    public bool immediate;
    public bool enterPin;
    public Action? callback;

    public void Dispatch() => HelperCore.GoToLastProgressionPin(immediate, enterPin, callback);
}
