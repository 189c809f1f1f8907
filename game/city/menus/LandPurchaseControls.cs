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

    public static LandPurchaseControls Build(SceneObject body, Action buy)
    {
        var row = body.Row();
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<LandPurchaseControls>(price =>
        {
            price.buy = buy;
            price.iconHasRequirement = row.Icon("check_circle", 28);
            price.requirement = row.Text("", Theme.CardName with { Size = 17, Wraps = false });
            body.Row(buttons =>
            {
                price.costButton = buttons.CostButton("");
                price.costButton.Object.SetSize(grow: 1);
                price.costButton.buttonUI.PressOnEnter();
                price.completeButton = buttons.ActionButton(ButtonStyle.Buy, CityText("lot_take"), buy).PressOnEnter();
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
