using static Vantor.CityPanelExtensions;

namespace Vantor;

/// <summary>Part of a panel that sells land. It shows the requirement, and the button that buys the land or takes it for free.</summary>
public sealed class LandPurchaseControls : Component
{
    public Image iconHasRequirement = null!;
    public Text requirement = null!;
    public CostButtonUI costButton = null!;
    public ButtonUI completeButton = null!;

    Action onBuy = null!;

    public static LandPurchaseControls Build(SceneObject parent, Action onBuy)
    {
        var row = parent.AddRow();
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<LandPurchaseControls>(controls =>
        {
            controls.onBuy = onBuy;
            controls.iconHasRequirement = row.AddIcon("check_circle", 28);
            controls.requirement = row.AddText("", Theme.CardName with { FontSize = 17, Wraps = false });
            parent.AddRow(buttons =>
            {
                controls.costButton = buttons.AddCostButton("");
                controls.costButton.Object.SetSize(grow: 1);
                controls.costButton.buttonUI.PressOnEnter();
                controls.completeButton = buttons.AddActionButton(ButtonStyle.Primary, CityText("lot_take"), onBuy).PressOnEnter();
            });
        });
    }

    /// <summary>Shows the price. Land without a price has a button to take it, once the player meets the requirements.</summary>
    public void ShowPrice(CostData[] costs, RequirementData[] requirements, bool isMet)
    {
        costButton.Object.SetActive(costs.Length > 0);
        completeButton.Object.SetActive(costs.Length == 0 && isMet);
        if (costs.Length > 0)
            costButton.FillCheckCostsAndRequirementsButton(onBuy, CityText("lot_buy").GetText(), costs, requirements);
        iconHasRequirement.Picture = Icons.Get(isMet ? "check_circle" : "lock");
        SetRequirement(requirements is [var first, ..] ? first.value : "1");
    }

    public void SetRequirement(string value) => requirement.Content = CityText("lot_level").GetText(value);
}
