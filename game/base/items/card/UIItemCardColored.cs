namespace Vantor;

/// <summary>An item card that always shows the rarity's name in the rarity's colour.</summary>
public class UIItemCardColored : UIItemCard
{
    /// <summary>Also shows the name of the rarity in its colour, and with a capital letter.</summary>
    protected override async Task Fill(RuntimeItemData runtimeItemData, ItemData itemConfig, bool useFullPrice, bool hideItem, bool hideUnknownPrice)
    {
        await base.Fill(runtimeItemData, itemConfig, useFullPrice, hideItem, hideUnknownPrice);

        var rarity = (int)itemConfig.rarity;
        var hasColour = rarity >= 0 && rarity < rarityColors.Length;
        if (txtRarity is null || !hasColour)
            return;

        txtRarity.Content = HelperConvertAndFormat.CapitalizeFirstLetter(txtRarity.Content);
        txtRarity.Tint = rarityColors[rarity];
    }
}
