namespace Vantor.SettingsData;

/// <summary>Additional items that a storage unit contains with a certain probability.</summary>
public class SettingsExtraPoolSpawnData : SettingsPoolSpawnData
{
    public string id = "";
    public float probability;
}
