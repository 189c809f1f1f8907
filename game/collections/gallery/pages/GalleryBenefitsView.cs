namespace Vantor.UI;

/// <summary>Shows the factors by which a gallery multiplies the net worth of items, one for each rarity.</summary>
public class GalleryBenefitsView : Component
{
    public DictionaryRarityText rarityMultiplierTexts = [];

    public void FillMenu() => FillRarityMultipliers();

    public void FillRarityMultipliers()
    {
        foreach (var entry in GameData.Get<SettingsGalleryScriptable>().Data.networthMultipliers.rarity)
        {
            var row = rarityMultiplierTexts[entry.rarity];
            var rarityName = StringTables.Get(TextTables.Common, entry.rarity.ToString().ToLowerInvariant());
            row.textName.Content = HelperConvertAndFormat.ToCapitalization(rarityName);
            row.textValue.Content = FormatMultiplier(entry);
        }
    }

    /// <summary>Returns the percentage that a factor adds to the net worth: "+10%" for 1.1.</summary>
    public static string FormatMultiplier(RarityPercent entry) => HelperConvertAndFormat.FormatPercent($"+{MathF.Round((entry.multiplier - 1) * 100)}");
}

public sealed class DictionaryRarityText : Dictionary<Rarity, RarityTexts>;

public sealed record RarityTexts(Text textName, Text textValue);
