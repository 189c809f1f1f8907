namespace Vantor.Effects;

/// <summary>A request to show effects on one or more targets. The same instance is needed to remove them.</summary>
public class TargetObjectsSettings
{
    public TargetObjectSettingsData[] targetSettingsData = [];
    public Action? callbackEndEffect;

    public bool IsWaitingTarget => Array.Exists(targetSettingsData, static entry => entry.IsWaitingTarget);
}
