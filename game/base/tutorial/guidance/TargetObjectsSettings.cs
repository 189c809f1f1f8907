namespace Vantor.Effects;

/// <summary>A request to show effects on one or more targets. To remove these effects, the same instance must be passed again.</summary>
public class TargetObjectsSettings
{
    public TargetObjectSettingsData[] targetSettingsData = [];
    public Action? callbackEndEffect;

    public bool IsWaitingTarget => Array.Exists(targetSettingsData, static entry => entry.IsWaitingTarget);
}
