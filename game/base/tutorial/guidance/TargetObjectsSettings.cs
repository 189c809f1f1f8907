namespace Vantor.Effects;

/// <summary>One request for guidance. The object itself is what removes it again.</summary>
public class TargetObjectsSettings
{
    public TargetObjectSettingsData[] targetSettingsData = [];
    public Action? callbackEndEffect;

    public bool IsWaitingTarget => Array.Exists(targetSettingsData, static entry => entry.IsWaitingTarget);
}
