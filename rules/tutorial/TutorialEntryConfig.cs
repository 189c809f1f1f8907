namespace Vantor.SettingsData;

/// <summary>Whether a stage plays, and which version of it.</summary>
public class TutorialEntryConfig
{
    public TutorialStageType id;
    public TutorialVersionType version;
    public bool enabled;

    /// <summary>Its place among those that no group names; last without one.</summary>
    public int order = int.MaxValue;
}
