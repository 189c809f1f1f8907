namespace Vantor.SettingsData;

/// <summary>Texts from the server that replace texts of the game.</summary>
public class SettingsLocalizationPatchData : BaseData
{
    public LocalizationPatch[] patches = [];
}
