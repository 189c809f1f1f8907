namespace Vantor;

/// <summary>A container that the configuration fills. Every class of this kind is found by itself, so a feature's settings
/// come and go with its folder.</summary>
public interface ISettingsPart
{
    /// <summary>Where it finds its stored records, and the other parts.</summary>
    DatabaseGlobalSettingsScriptable? Settings { set; }
}
