namespace Vantor.UI;

/// <summary>Creates the button that pays for a power-up.</summary>
static class PowerUpBuyButtonFactory
{
    static CurrencyType GetCurrency(string powerUpId) =>
        GameData.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(powerUpId)!.costData.currencySubType;

    /// <summary>Checks whether the player can own a stock of this power-up. Each use then takes one from the stock.</summary>
    public static bool CanPlayerOwnPowerUp(string powerUpId) => Currencies.IsCurrencyPowerUp(GetCurrency(powerUpId));

    /// <summary>Builds the button that pays for the power-up: with money, with an ad, or with one power-up from the player's stock.</summary>
    public static SceneObject AddBuyButton(SceneObject parent, string powerUpId, PowerUpReferences references)
    {
        var currency = GetCurrency(powerUpId);
        var name = $"buy {powerUpId}";
        if (currency == CurrencyType.AD_WATCH)
            return (references.adButton = parent.AddAdButton("", AdLocationIds.GetPowerUpId(powerUpId))).Object;
        if (!CanPlayerOwnPowerUp(powerUpId))
            return (references.costButton = parent.AddCostButton("", name: name)).Object;

        var countButton = references.useFromStockButton = parent.AddActionButton(ButtonStyle.Primary, "", name: name).AddAccidentalTapGuard();
        references.amountText = countButton.textButton;
        references.amountFormat = $"{HelperConvertAndFormat.GetTextIcon(currency)} {{0}}";
        references.plusIcon = countButton.textButton!.Object.Parent!.AddIcon("plus", 24).Object;
        return countButton.Object;
    }
}
