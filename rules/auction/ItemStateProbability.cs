namespace Vantor.SettingsData;

/// <summary>How likely items are whole, broken or dirty.</summary>
public class ItemStateProbability
{
    public float normal;
    public float broken;
    public float dirty;
}
