namespace Vantor.UI;

/// <summary>Creates the button that pays for a power-up.</summary>
static class PowerUpBuyButton
{
    static CurrencyType CurrencyOf(string id) => DataContainers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(id)!.costData.currencySubType;

    /// <summary>Checks whether the player can have a stock of this power-up, from which it is then paid.</summary>
    public static bool HasStock(string id) => Currencies.IsCurrencyPowerUp(CurrencyOf(id));

    /// <summary>Builds the button that fits the price: for money, for an ad, or for one power-up from the player's stock.</summary>
    public static SceneObject Build(SceneObject parent, string id, PowerUpReferences help)
    {
        var (currency, name) = (CurrencyOf(id), $"buy {id}");
        if (currency == CurrencyType.AD_WATCH)
            return (help.adButton = parent.AdButton("", AdLocations.GetPowerUpId(id))).Object;
        if (!HasStock(id))
            return (help.costButton = parent.CostButton("", name: name)).Object;
        var count = help.countButton = parent.ActionButton(ButtonStyle.Buy, "", name: name).AddTapGuard();
        help.amountText = count.textButton;
        help.amountFormat = $"{HelperConvertAndFormat.GetTextIcon(currency)} {{0}}";
        help.plusIcon = count.textButton!.Object.Parent!.Icon("plus", 24).Object;
        return count.Object;
    }
}
