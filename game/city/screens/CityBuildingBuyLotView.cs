using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Page on which the player buys the selected lot.</summary>
public class CityBuildingBuyLotView : Component
{
    /// <summary>Currencies that are shown as rewards for buying a building lot.</summary>
    static readonly CurrencyType[] rewardCurrencies = [CurrencyType.EXPERIENCE, CurrencyType.SC, CurrencyType.HC];

    SceneObject rewards = null!;
    RewardView[] rewardsBuildingView = [];
    LandPurchaseControls purchaseControls = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("buy lot").FillParent();
        var view = root.Add<CityBuildingBuyLotView>();
        var transition = root.AddSidePanelWithTransition(view.BuildPanel, Close);
        GetPanelTitleLabel(root).Localize(GetCityText("lot_title"));

        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuyLot];
            page.transitions = [transition];
            page.onEnterPage.Add(view.FillView);
            page.onExitPage.Add(view.Exit);
        });
    }

    void BuildPanel(SceneObject body)
    {
        body.AddBuildingPicture(Icons.GetModelPicture("lot_for_sale"));
        body.AddText(GetCityText("lot_text"), Theme.Message);
        rewards = body.AddRow(BuildRewards);
        purchaseControls = LandPurchaseControls.Build(body, ConfirmBuyLot);
    }

    void BuildRewards(SceneObject row)
    {
        row.AlignChildren(Anchor.Centre);
        row.AddText(GetCityText("lot_rewards"), Theme.Label with { FontSize = 16, Wraps = false });
        rewardsBuildingView = [.. rewardCurrencies.Select(currency => row.AddRewardRow(currency))];
    }

    /// <summary>Shows the price, the requirement and the rewards of the selected lot.</summary>
    public void FillView()
    {
        if (GameData.City.SelectedLot is not { } lot)
            return;

        purchaseControls.ShowPriceAndRequirement(lot.GetCosts(), lot.GetRequirements(), lot.CheckRequirements());
        ShowRewards(lot.GetRewards());
    }

    /// <summary>Shows each reward in the row for its currency, and hides the other rows.</summary>
    void ShowRewards(RewardValueData[] lotRewards)
    {
        foreach (var row in rewardsBuildingView)
        {
            row.ShowRewardView(false);
            // a row ignores rewards in other currencies
            foreach (var reward in lotRewards)
                row.FillRewardView(reward.rewardSubType, (int)reward.value);
        }

        var hasRewards = Array.Exists(rewardsBuildingView, static row => row.Object.IsActiveSelf);
        rewards.SetActive(hasRewards);
    }

    public void SetRequirement(string value) => purchaseControls.ShowRequiredLevel(value);

    public void ConfirmBuyLot()
    {
        if (GameData.City.SelectedLot is { } lot)
            Send(new TriggerConfirmBuyLot(lot));
    }

    static void Close() => Send(new TriggerChangePage(CityPages.Main));

    void Exit()
    {
        GameData.City.ResetSelectedLot();

        // after a purchase, the camera stays near the lot until the player has seen it
        var isBeingBought = GameData.CityAnimation.IsRunning;
        if (!isBeingBought)
            Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
    }
}
