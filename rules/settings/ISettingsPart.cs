namespace Vantor;

/// <summary>A container for a part of the settings.
/// All classes with this interface are found automatically, so that each feature can define its own settings.</summary>
public interface ISettingsPart
{
    /// <summary>All settings of the game, through which a container finds the stored settings and the other containers.</summary>
    DatabaseGlobalSettingsScriptable? ParentSettings { set; }
}
