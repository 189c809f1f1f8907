namespace Vantor.UI;

/// <summary>A card with which the player buys a repair. It shows the chance of success and the price.</summary>
public class ChanceSucccessButtonUI : Component
{
    const string AD_LOCATION = "RepairShop~Probability";
    const float CardHeight = 164;

    /// <summary>The limits between the button, the tools' amount above it and the chance at the top, measured from the lower edge of the card.</summary>
    const float ButtonTop = 66, ToolCostBottom = 70, ToolCostTop = 98, ChanceBottom = 96;

    public AdButton adButton = null!;
    public CostButtonUI costButton = null!;

    /// <summary>The chance of success in percent.</summary>
    public Text descriptionText = null!;
    public Text toolCostText = null!;

    /// <summary>Shows the price of a repair and its chance of success. The button starts the repair.</summary>
    /// <param name="description">The chance of success in percent.</param>
    public void FillButton(SuccessRate successRate, RuntimeItemData itemTarget, Action<SuccessRate> repairItemAction, string description)
    {
        ShowChance(successRate, chanceText: description.TrimEnd());
        ShowToolCost(itemTarget);

        var isPaidWithAd = successRate.costSubType == CurrencyType.AD_WATCH;
        costButton.Object.SetActive(!isPaidWithAd);
        adButton.Object.SetActive(isPaidWithAd);
        if (isPaidWithAd)
            FillAdButtonOrHideCard(() => repairItemAction(successRate));
        else
            FillCostButton(successRate, itemTarget, () => repairItemAction(successRate));
    }

    /// <summary>Shows the chance of success, in a colour that depends on it.</summary>
    void ShowChance(SuccessRate successRate, string chanceText)
    {
        // the level of the repair shop raises the chance
        var chance = successRate.GetSuccessProbability(GameData.RepairShop.droprateBenefit);
        descriptionText.Content = chanceText;
        descriptionText.Tint = GetChanceColour(chance);
    }

    void ShowToolCost(RuntimeItemData item)
    {
        var toolCost = GameData.RepairShopSettings.GetRepairMaterialCostByRarity(item.Definition.rarity);
        toolCostText.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.TOOL)} {toolCost}";
    }

    /// <summary>Fills the button that starts the repair for a watched ad. If no ad is available, hides the whole card.</summary>
    void FillAdButtonOrHideCard(Action startRepair)
    {
        adButton.FillAdButton(_ => startRepair(), AD_LOCATION);
        Object.SetActive(adButton.IsAdActive());
    }

    static Colour GetChanceColour(float chance) => chance switch
    {
        >= 1 => Theme.GreenBottom,
        > 0.7f => Theme.OrangeBottom,
        _ => Theme.Red,
    };

    void FillCostButton(SuccessRate successRate, RuntimeItemData item, Action startRepair)
    {
        var costsOnlyTools = successRate.costSubType == CurrencyType.NONE;
        if (costsOnlyTools)
        {
            // without this text, the button would say "free"
            var buttonText = StringTables.Get(TextTables.WorkshopsTableName, "repair_plainly");
            costButton.FillCheckCostsButton(startRepair, buttonText, costs: []);
            return;
        }

        var price = Currencies.CreateCost(successRate.costSubType, successRate.GetPrice(item));
        costButton.FillCheckCostsButton(startRepair, textButton: "", costs: [price]);
    }

    public static ChanceSucccessButtonUI Build(SceneObject parent)
    {
        var card = parent.AddCard(Theme.NeutralEdge, new(170, CardHeight), name: "chance").SetSize(grow: 1);

        var chance = AddChanceText(card);
        var toolCost = card.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        PlaceInLowerPart(toolCost, bottom: ToolCostBottom, top: ToolCostTop, margin: Theme.SpacingXS);

        // only one of these two buttons is visible
        var buyButton = card.AddCostButton("", name: "buy");
        var adButton = card.AddAdButton("", AD_LOCATION);
        PlaceInLowerPart(buyButton, bottom: Theme.SpacingM, top: ButtonTop, margin: Theme.SpacingS);
        PlaceInLowerPart(adButton, bottom: Theme.SpacingM, top: ButtonTop, margin: Theme.SpacingS);

        return card.Add<ChanceSucccessButtonUI>(component =>
        {
            component.descriptionText = chance;
            component.toolCostText = toolCost;
            component.costButton = buyButton;
            component.adButton = adButton;
        });
    }

    /// <summary>Adds the text with the chance of success. It fills the upper part of the card.</summary>
    static Text AddChanceText(SceneObject card)
    {
        var chance = card.AddEmptyText(Theme.TintedNumber with { FontSize = 44, Align = TextAlign.Centre });
        chance.FillParent(Theme.SpacingXS);
        chance.Rect.OffsetMin = new(Theme.SpacingXS, ChanceBottom);
        return chance;
    }

    /// <summary>Places a control across the width of the card. Its bottom and top are measured from the lower edge of the card.</summary>
    static void PlaceInLowerPart(Component control, float bottom, float top, float margin)
    {
        control.FillParent();
        control.Rect.AnchorMax = new(1, 0);
        control.Rect.OffsetMin = new(margin, bottom);
        control.Rect.OffsetMax = new(-margin, top);
    }
}
