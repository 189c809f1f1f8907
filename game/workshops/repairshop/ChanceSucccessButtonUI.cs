namespace Vantor.UI;

/// <summary>A card with which the player buys a repair. It shows the chance of success and the price.</summary>
public class ChanceSucccessButtonUI : Component
{
    const string AD_LOCATION = "RepairShop~Probability";
    const float CardHeight = 164;

    public AdButton adButton = null!;
    public CostButtonUI costButton = null!;
    public Text descriptionText = null!;
    public Text toolCostText = null!;

    public void FillButton(SuccessRate successRate, RuntimeItemData itemTarget, Action<SuccessRate> repairItemAction, string description)
    {
        var isAd = successRate.costSubType == CurrencyType.AD_WATCH;
        descriptionText.Content = description.TrimEnd();
        toolCostText.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.TOOL)} {GameData.Get<SettingsRepairShopScriptable>().Data.GetRepairMaterialCostByRarity(itemTarget.Definition.rarity)}";
        descriptionText.Tint = successRate.GetSuccessProbability(GameData.Get<RuntimeRepairShopScriptable>().Data.droprateBenefit) switch
        {
            >= 1 => Theme.GreenBottom,
            > 0.7f => Theme.OrangeBottom,
            _ => Theme.Red
        };
        costButton.Object.SetActive(!isAd);
        adButton.Object.SetActive(isAd);
        if (isAd)
        {
            adButton.FillAdButton(_ => repairItemAction(successRate), AD_LOCATION);
            // hides the card if no ad is available
            Object.SetActive(adButton.IsAdActive());
            return;
        }

        var isWithoutExtraCost = successRate.costSubType == CurrencyType.NONE;

        // a repair that costs only tools isn't free, so its button says "repair" instead of "free"
        costButton.FillCheckCostButton(() => repairItemAction(successRate),
            isWithoutExtraCost ? StringTables.Get(TextTables.WorkshopsTableName, "repair_plainly") : "",
            isWithoutExtraCost ? null : Currencies.CreateCost(successRate.costSubType, successRate.GetPrice(itemTarget)));
    }

    public static ChanceSucccessButtonUI Build(SceneObject parent)
    {
        var card = parent.AddCard(Theme.NeutralEdge, new(170, CardHeight), name: "chance").SetSize(grow: 1);
        var chance = card.AddEmptyText(Theme.TintedNumber with { FontSize = 44, Align = TextAlign.Centre });
        chance.FillParent();
        chance.Rect.OffsetMin = new(Theme.SpacingXS, 96);
        chance.Rect.OffsetMax = new(-Theme.SpacingXS, -Theme.SpacingXS);
        var tools = card.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        tools.FillParent();
        tools.Rect.AnchorMax = new(1, 0);
        tools.Rect.OffsetMin = new(Theme.SpacingXS, 70);
        tools.Rect.OffsetMax = new(-Theme.SpacingXS, 98);
        var buy = card.AddCostButton("", name: "buy");
        var ad = card.AddAdButton("", AD_LOCATION);
        foreach (var button in (Component[])[buy, ad])
        {
            button.FillParent();
            button.Rect.AnchorMax = new(1, 0);
            button.Rect.OffsetMin = new(Theme.SpacingS, Theme.SpacingM);
            button.Rect.OffsetMax = new(-Theme.SpacingS, 66);
        }

        return card.Add<ChanceSucccessButtonUI>(component =>
        {
            component.descriptionText = chance;
            component.toolCostText = tools;
            component.costButton = buy;
            component.adButton = ad;
        });
    }
}
