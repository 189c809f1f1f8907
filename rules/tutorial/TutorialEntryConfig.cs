namespace Vantor.SettingsData;

/// <summary>Whether a stage plays, and which version of it.</summary>
public class TutorialEntryConfig
{
    public TutorialStageType id;
    public TutorialVersionType version;
    public bool enabled;
}
