namespace Vantor.UI;

/// <summary>Shows an amount of one building material.</summary>
public class UIMaterialCard : Component
{
    const string MATERIAL_NAME_FORMAT = "{0}_name", MATERIAL_DESCRIPTION_FORMAT = "{0}_description";

    public Text? txtName, txtDescription, txtAmount;
    public Image? materialIcon;

    /// <summary>Icons of the materials, in the order of <see cref="CurrencyType"/> from TOOL to CEMENT.</summary>
    public Picture?[] materialOptions = [];
    public ButtonUI? claimButtonUI;

    public void Fill(BuildingMaterialsData material)
    {
        claimButtonUI?.SetText(StringTables.Get(Texts.FleaMarket, "claim_flea_market_rewards"));
        txtName?.Content = Localized(MATERIAL_NAME_FORMAT);
        txtDescription?.Content = Localized(MATERIAL_DESCRIPTION_FORMAT);
        txtAmount?.Content = HelperConvertAndFormat.FormatNumber(material.value);
        materialIcon?.Picture = materialOptions.ElementAtOrDefault(material.currencyType - CurrencyType.TOOL);

        string Localized(string format) => StringTables.Get(Texts.Base, TextFormat.Fill(format, material.currencyType));
    }
}
