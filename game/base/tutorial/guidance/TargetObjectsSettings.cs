namespace Vantor.Effects;

/// <summary>A request to show effects on one or more targets. The request that removes these effects must contain the same instance of this class.</summary>
public class TargetObjectsSettings
{
    public TargetObjectSettingsData[] targetSettingsData = [];
    public Action? callbackEndEffect;

    public bool IsWaitingTarget => Array.Exists(targetSettingsData, static entry => entry.IsWaitingTarget);
}
