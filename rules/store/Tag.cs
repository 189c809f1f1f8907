namespace Vantor.SettingsData;

/// <summary>A tag on a product's card, and the number that it shows.</summary>
public class Tag
{
    public StoreSettings.TagType type;
    public float value;
}
