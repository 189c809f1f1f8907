namespace Vantor.UI;

/// <summary>Popup that sells the rewards which the player didn't reach in the last season. It is offered only once.</summary>
public sealed class SeasonPassLastChanceRewards : Component
{
    const float PopupWidth = 680, HouseHeight = 176;
    const string VIRTUAL_TRANSACTION_EXTRA_INFO = "season_pass_last_chance";

    public GameProductBuyButton buyItemsButton = null!;

    SeasonPassHouseFrontView houseFront = null!;
    RewardRow rewardsGridView = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("last chance").FillParent();
        var view = root.Add<SeasonPassLastChanceRewards>();
        var page = root.AddDialog(CurrentSeason.GetSeasonText("season_last_chance_title"), panel =>
        {
            view.houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);
            SeasonPassHouseCaretakerFactory.AddCaretaker(view.houseFront.Object, "season_last_chance_ned");
            view.rewardsGridView = RewardRow.Build(panel);
            view.rewardsGridView.hasMysteryBoxInfoButtons = true;
            view.buyItemsButton = GameProductBuyButton.Build(panel, "buy last chance");

            // this button is at the same position as the button of the popup that was open before, so that an accidental second tap doesn't buy anything
            panel.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Common, "not_now"), OpenConfirmPopup);
        }, PopupWidth, close: OpenConfirmPopup).ConvertToPage();
        page.onEnterPage.Add(view.OnEnterPage);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Asks for confirmation before the popup is closed, because the offer doesn't return.</summary>
    static void OpenConfirmPopup() => Send(new TriggerOpenPopup(CurrentSeason.LastChanceConfirmation));

    void OnEnterPage()
    {
        if (CurrentSeason.PlayerPass.lastChancePurchase is not { } offer || CurrentSeason.AllSeasonsSettings.GetSeasonPassById(offer.id) is not { } season)
        {
            CallLater(0, ClosePopup);
            return;
        }

        houseFront.ShowHouse(season, "ajar");
        var productId = offer.GetLastChancePurchaseGameProductId(CurrentSeason.AllSeasonsSettings);
        rewardsGridView.ShowRewards(offer.premium ? offer.rewards
            : GameData.StoreSettings.storeData.GetProductByID(productId)?.rewards ?? []);
        buyItemsButton.SetProduct(productId, ClosePopup, VIRTUAL_TRANSACTION_EXTRA_INFO, "");
        SeasonPassController.MarkLastChanceOfferAsSeen(offer.id);
    }
}
