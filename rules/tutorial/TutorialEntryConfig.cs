namespace Vantor.SettingsData;

/// <summary>Whether a stage of the tutorial is played, and in which version.</summary>
public class TutorialEntryConfig
{
    public TutorialStageType id;
    public TutorialVersionType version;
    public bool enabled;

    /// <summary>The position among all stages that don't belong to a group. By default, a stage comes last.</summary>
    public int order = int.MaxValue;
}
