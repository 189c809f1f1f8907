using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Last part of a panel that sells land: the requirement, and the button that buys the land or takes it for free.</summary>
public sealed class LandPurchaseControls : Component
{
    public Image iconHasRequirement = null!;
    public Text requirement = null!;
    public CostButtonUI costButton = null!;
    public ButtonUI completeButton = null!;

    Action buy = null!;

    public static LandPurchaseControls Build(SceneObject parent, Action onBuy)
    {
        var row = parent.Row();
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<LandPurchaseControls>(controls =>
        {
            controls.buy = onBuy;
            controls.iconHasRequirement = row.Icon("check_circle", 28);
            controls.requirement = row.Text("", Theme.CardName with { Size = 17, Wraps = false });
            parent.Row(buttons =>
            {
                controls.costButton = buttons.CostButton("");
                controls.costButton.Object.SetSize(grow: 1);
                controls.costButton.buttonUI.PressOnEnter();
                controls.completeButton = buttons.ActionButton(ButtonStyle.Buy, CityText("lot_take"), onBuy).PressOnEnter();
            });
        });
    }

    /// <summary>Shows the price. Land without a price has a button to take it, once the player meets the requirements.</summary>
    public void Fill(CostData[] costs, RequirementData[] requirements, bool isMet)
    {
        costButton.Object.SetActive(costs.Length > 0);
        completeButton.Object.SetActive(costs.Length == 0 && isMet);
        if (costs.Length > 0)
            costButton.FillCheckCostsAndRequirementsButton(buy, CityText("lot_buy").Get(), costs, requirements);
        iconHasRequirement.Picture = Icons.Get(isMet ? "check_circle" : "lock");
        SetRequirement(requirements is [var first, ..] ? first.value : "1");
    }

    public void SetRequirement(string value) => requirement.Content = CityText("lot_level").Get(value);
}
