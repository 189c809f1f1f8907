using static Vantor.CityPanels;

namespace Vantor;

/// <summary>Last part of a panel that sells land: the requirement, and the button that buys the land or takes it for free.</summary>
public sealed class LandPrice : Component
{
    public Image iconHasRequirement = null!;
    public Text requirement = null!;
    public CostButtonUI costButton = null!;
    public ButtonUI completeButton = null!;

    Action buy = null!;

    public static LandPrice Build(SceneObject body, Action buy)
    {
        var row = body.Row();
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        return row.Add<LandPrice>(price =>
        {
            price.buy = buy;
            price.iconHasRequirement = row.Icon("check_circle", 28);
            price.requirement = row.Text("", Theme.CardName with { Size = 17, Wraps = false });
            body.Row(buttons =>
            {
                price.costButton = buttons.CostButton("");
                price.costButton.Object.Sized(grow: 1);
                price.costButton.buttonUI.OnEnter();
                price.completeButton = buttons.ActionButton(Style.Buy, CityText("lot_take"), buy).OnEnter();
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
