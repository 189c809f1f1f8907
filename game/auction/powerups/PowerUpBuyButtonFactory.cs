namespace Vantor.UI;

/// <summary>Creates the button that pays for a power-up.</summary>
static class PowerUpBuyButtonFactory
{
    static CurrencyType GetCurrency(string powerUpId) =>
        GameData.PowerUpSettings.GetConfigForPowerUp(powerUpId)!.costData.currencySubType;

    /// <summary>Checks whether the player can own a stock of this power-up. Each use then takes one from the stock.</summary>
    public static bool CanPlayerOwnPowerUp(string powerUpId) => Currencies.IsCurrencyPowerUp(GetCurrency(powerUpId));

    /// <summary>Builds the button that pays for the power-up: with money, with an ad, or with one power-up from the player's stock.</summary>
    public static SceneObject AddBuyButton(SceneObject parent, string powerUpId, PowerUpReferences references)
    {
        var currency = GetCurrency(powerUpId);
        var name = $"buy {powerUpId}";
        if (currency == CurrencyType.AD_WATCH)
        {
            references.adButton = parent.AddAdButton(label: "", AdLocationIds.GetPowerUpId(powerUpId));
            return references.adButton.Object;
        }

        if (!CanPlayerOwnPowerUp(powerUpId))
        {
            references.costButton = parent.AddCostButton(label: "", name: name);
            return references.costButton.Object;
        }

        return AddStockButton(parent, name, currency, references);
    }

    /// <summary>Builds the button that uses one power-up from the player's stock. It shows how many are left, or a plus if there are none.</summary>
    static SceneObject AddStockButton(SceneObject parent, string name, CurrencyType powerUpType, PowerUpReferences references)
    {
        var button = parent.AddActionButton(ButtonStyle.Primary, label: "", name: name).AddAccidentalTapGuard();
        references.useFromStockButton = button;

        // the amount takes the place of {0}, behind the power-up's icon
        var amountText = button.textButton!;
        references.amountText = amountText;
        references.amountFormat = $"{HelperConvertAndFormat.GetTextIcon(powerUpType)} {{0}}";
        references.plusIcon = amountText.Object.Parent!.AddIcon("plus", 24).Object;
        return button.Object;
    }
}
