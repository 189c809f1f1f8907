namespace Vantor.UI;

/// <summary>What is tapped to pay for a help.</summary>
static class PowerUpPrice
{
    static CurrencyType CurrencyOf(string id) => Containers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(id)!.costData.currencySubType;

    /// <summary>The player holds a number of it, and pays with one of them.</summary>
    public static bool IsHeld(string id) => Currencies.IsCurrencyPowerUp(CurrencyOf(id));

    /// <summary>The button that fits the price: money, a play, or one of those that he holds.</summary>
    public static SceneObject Build(SceneObject parent, string id, PowerUpReferences help)
    {
        var (currency, name) = (CurrencyOf(id), $"buy {id}");
        if (currency == CurrencyType.AD_WATCH)
            return (help.adButton = parent.AdButton("", AdLocations.Help(id))).Object;
        if (!IsHeld(id))
            return (help.costButton = parent.CostButton("", name: name)).Object;
        var count = help.countButton = parent.ActionButton(Style.Buy, "", name: name).Guarded();
        help.amountText = count.textButton;
        help.amountFormat = $"{HelperConvertAndFormat.GetTextIcon(currency)} {{0}}";
        help.plusIcon = count.textButton!.Object.Parent!.Icon("plus", 24).Object;
        return count.Object;
    }
}
