namespace Vantor.SettingsData;

/// <summary>Items that are drawn on top, with a chance.</summary>
public class SettingsExtraPoolSpawnData : SettingsPoolSpawnData
{
    public string id = "";
    public float probability;
}
