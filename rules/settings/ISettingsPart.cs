namespace Vantor;

/// <summary>A container for settings. All classes with this interface are found automatically, so that each feature can define its own settings.</summary>
public interface ISettingsPart
{
    /// <summary>Gives access to the stored settings and to all other containers.</summary>
    DatabaseGlobalSettingsScriptable? Settings { set; }
}
