namespace Vantor.SettingsData;

/// <summary>Additional items that are drawn with a certain probability.</summary>
public class SettingsExtraPoolSpawnData : SettingsPoolSpawnData
{
    public string id = "";
    public float probability;
}
