namespace Vantor.SettingsData;

/// <summary>A small label on a product's card, such as a discount, and the number that it shows.</summary>
public class Tag
{
    public StoreSettings.TagType type;
    public float value;
}
