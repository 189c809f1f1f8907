namespace Vantor.Effects;

/// <summary>
/// The objects at which the game points the player, and the effects that it shows on them. The event that removes the effects needs the same instance of this
/// class.
/// </summary>
public class TargetObjectsSettings
{
    public TargetObjectSettingsData[] targetSettingsData = [];

    /// <summary>Called when the effects have ended. Set by the <see cref="ObjectEffectsController"/> when they are requested.</summary>
    public Action? callbackEndEffect;

    /// <summary>True until all objects are found.</summary>
    public bool IsWaitingTarget => Array.Exists(targetSettingsData, static entry => entry.IsWaitingTarget);
}
