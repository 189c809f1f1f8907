namespace Vantor.UI;

/// <summary>Popup that sells the rewards which the player didn't reach in the last season. It is offered only once.</summary>
public sealed class SeasonPassLastChanceRewards : Component
{
    const float Width = 680, FrontHeight = 176;
    const string VIRTUAL_TRANSACTION_EXTRA_INFO = "season_pass_last_chance";

    public GameProductBuyButton buyItemsButton = null!;

    SeasonHouseFront front = null!;
    RewardRow rewardsGridView = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("last chance").FillParent();
        var view = root.Add<SeasonPassLastChanceRewards>();
        var page = root.Dialog(CurrentSeason.Text("season_last_chance_title"), panel =>
        {
            view.front = SeasonHouseFront.Build(panel, FrontHeight);
            SeasonCaretaker.Build(view.front.Object, "season_last_chance_ned");
            view.rewardsGridView = RewardRow.Build(panel);
            view.rewardsGridView.explainsBoxes = true;
            view.buyItemsButton = GameProductBuyButton.Build(panel, "buy last chance");
            // places the button that closes the popup where the previous popup had its button, so that a second tap there doesn't buy anything
            panel.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Base, "not_now"), OpenConfirmPopup);
        }, Width, OpenConfirmPopup).AsPage();
        page.onEnterPage.Add(view.OnEnterPage);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Asks for confirmation before the popup is closed, because the offer doesn't return.</summary>
    static void OpenConfirmPopup() => Send(new TriggerOpenPopup(CurrentSeason.LastChanceQuestion));

    void OnEnterPage()
    {
        if (CurrentSeason.Pass.lastChancePurchase is not { } offer || CurrentSeason.Settings.GetSeasonPassById(offer.id) is not { } season)
        {
            CallLater(0, ClosePopup);
            return;
        }
        front.Show(season, "ajar");
        var productId = offer.GetLastChancePurchaseGameProductId(CurrentSeason.Settings);
        rewardsGridView.Fill(offer.premium ? offer.rewards
            : DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(productId)?.rewards ?? []);
        buyItemsButton.Fill(productId, ClosePopup, VIRTUAL_TRANSACTION_EXTRA_INFO, "");
        SeasonPassController.SetHasOpenLastChance(offer.id);
    }
}
