namespace Vantor.SettingsData;

/// <summary>Texts that the server puts in place of the game's own.</summary>
public class SettingsLocalizationPatchData : BaseData
{
    public LocalizationPatch[] patches = [];
}
