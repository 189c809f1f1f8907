namespace Vantor.UI;

/// <summary>Creates the button that pays for a power-up.</summary>
static class PowerUpBuyButton
{
    static CurrencyType CurrencyOf(string powerUpId) =>
        DataContainers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(powerUpId)!.costData.currencySubType;

    /// <summary>Checks whether the player can own a stock of this power-up. Each use then takes one from the stock.</summary>
    public static bool HasStock(string powerUpId) => Currencies.IsCurrencyPowerUp(CurrencyOf(powerUpId));

    /// <summary>Builds the button that pays for the power-up: with money, with an ad, or with one power-up from the player's stock.</summary>
    public static SceneObject Build(SceneObject parent, string powerUpId, PowerUpReferences references)
    {
        var (currency, name) = (CurrencyOf(powerUpId), $"buy {powerUpId}");
        if (currency == CurrencyType.AD_WATCH)
            return (references.adButton = parent.AdButton("", AdLocations.GetPowerUpId(powerUpId))).Object;
        if (!HasStock(powerUpId))
            return (references.costButton = parent.CostButton("", name: name)).Object;
        var countButton = references.countButton = parent.ActionButton(ButtonStyle.Buy, "", name: name).AddTapGuard();
        references.amountText = countButton.textButton;
        references.amountFormat = $"{HelperConvertAndFormat.GetTextIcon(currency)} {{0}}";
        references.plusIcon = countButton.textButton!.Object.Parent!.Icon("plus", 24).Object;
        return countButton.Object;
    }
}
