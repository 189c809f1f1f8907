namespace Vantor.SettingsData;

/// <summary>The settings of one tutorial stage: whether it is played, and in which version.</summary>
public class TutorialEntryConfig
{
    public TutorialStageType id;
    public TutorialVersionType version;
    public bool enabled;

    /// <summary>This stage's position among all tutorial stages that belong to no group. Stages without a position come last.</summary>
    public int order = int.MaxValue;
}
