namespace Vantor.UI;

/// <summary>Card that shows a building material and its amount.</summary>
public class UIMaterialCard : Component
{
    const string MATERIAL_NAME_FORMAT = "{0}_name", MATERIAL_DESCRIPTION_FORMAT = "{0}_description";

    public Text? txtName, txtDescription, txtAmount;
    public Image? materialIcon;

    /// <summary>The icon of each material, in the order of <see cref="Currencies.Materials"/>.</summary>
    public Picture?[] materialOptions = [];
    public ButtonUI? claimButtonUI;

    /// <summary>Shows a material. A card can lack some of the texts, the icon and the button.</summary>
    public void Fill(BuildingMaterialsData material)
    {
        claimButtonUI?.SetText(StringTables.Get(TextTables.FleaMarket, "claim_flea_market_rewards"));
        txtName?.Content = GetText(MATERIAL_NAME_FORMAT);
        txtDescription?.Content = GetText(MATERIAL_DESCRIPTION_FORMAT);
        txtAmount?.Content = HelperConvertAndFormat.FormatNumber(material.value);

        // the materials follow each other in CurrencyType, and tools are the first of them
        var materialIndex = material.currencyType - CurrencyType.TOOL;
        materialIcon?.Picture = materialOptions.ElementAtOrDefault(materialIndex);

        string GetText(string format) => StringTables.Get(TextTables.Common, TextFormat.FillPlaceholders(format, material.currencyType));
    }
}
