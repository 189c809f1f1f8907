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
            row.textName.Content = HelperConvertAndFormat.ToCapitalization(StringTables.Get(TextTables.Common, entry.rarity.ToString().ToLowerInvariant()));
            row.textValue.Content = FormatMultiplier(entry);
        }
    }

    public static string FormatMultiplier(RarityPercent entry) => HelperConvertAndFormat.FormatPercent($"+{MathF.Round((entry.multiplier - 1) * 100)}");
}

public sealed class DictionaryRarityText : Dictionary<Rarity, RarityTexts>;

public sealed record RarityTexts(Text textName, Text textValue);
