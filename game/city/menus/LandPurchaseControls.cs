using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Part of a panel that sells land. It shows the requirement, and the button that buys the land or takes it for free.</summary>
public sealed class LandPurchaseControls : Component
{
    public Image requirementStatusIcon = null!;
    public Text requirementText = null!;
    public CostButtonUI buyButton = null!;
    public ButtonUI takeForFreeButton = null!;

    Action onBuy = null!;

    public static LandPurchaseControls Build(SceneObject parent, Action onBuy)
    {
        var requirementRow = parent.AddRow();
        requirementRow.CentreChildrenHorizontally();
        return requirementRow.Add<LandPurchaseControls>(controls =>
        {
            controls.onBuy = onBuy;
            controls.requirementStatusIcon = requirementRow.AddIcon("check_circle", 28);
            controls.requirementText = requirementRow.AddEmptyText(Theme.CardName with { FontSize = 17, Wraps = false });

            // the buttons are in a second row below the requirement
            parent.AddRow(controls.BuildButtons);
        });
    }

    void BuildButtons(SceneObject row)
    {
        buyButton = row.AddCostButton("");
        buyButton.Object.SetSize(grow: 1);
        buyButton.buttonUI.PressOnEnterKey();
        takeForFreeButton = row.AddActionButton(ButtonStyle.Primary, GetCityText("lot_take"), onBuy).PressOnEnterKey();
    }

    /// <summary>Shows the price. Land without a price has a button to take it, once the player meets the requirements.</summary>
    public void ShowPriceAndRequirement(CostData[] costs, RequirementData[] requirements, bool areRequirementsMet)
    {
        var isFree = costs.Length == 0;
        buyButton.Object.SetActive(!isFree);
        takeForFreeButton.Object.SetActive(isFree && areRequirementsMet);
        if (!isFree)
            buyButton.FillCheckCostsAndRequirementsButton(onBuy, GetCityText("lot_buy").GetText(), costs, requirements);

        requirementStatusIcon.Picture = Icons.Get(areRequirementsMet ? "check_circle" : "lock");
        // the first requirement is always the player's level. Without a requirement, players of level 1 can get the land
        var requiredLevel = requirements.Length == 0 ? "1" : requirements[0].value;
        ShowRequiredLevel(requiredLevel);
    }

    public void ShowRequiredLevel(string value) => requirementText.Content = GetCityText("lot_level").GetText(value);
}
