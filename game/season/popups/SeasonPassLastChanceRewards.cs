namespace Vantor.UI;

/// <summary>Popup that sells the rewards which the player didn't reach in the last season. It is offered only once.</summary>
public sealed class SeasonPassLastChanceRewards : Component
{
    const float PopupWidth = 680, HouseHeight = 176;
    const string VIRTUAL_TRANSACTION_EXTRA_INFO = "season_pass_last_chance";

    /// <summary>Time after which the open offer counts as seen, in seconds. If the popup has caught a tap on the city, it closes earlier, and opens again
    /// another time.</summary>
    const float SecondsUntilSeen = 0.75f;

    public GameProductBuyButton buyItemsButton = null!;

    SeasonPassHouseFrontView houseFront = null!;
    RewardRow rewardsGridView = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("last chance").FillParent();
        var view = root.Add<SeasonPassLastChanceRewards>();
        var dialog = root.AddDialog(CurrentSeason.GetSeasonText("season_last_chance_title"), view.BuildContent, PopupWidth, close: AskWhetherToClose);
        var page = dialog.ConvertToPage();
        page.onEnterPage.Add(view.OnEnterPage);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);
        SeasonPassHouseCaretakerFactory.AddCaretaker(houseFront.Object, "season_last_chance_ned");
        rewardsGridView = RewardRow.Build(panel);
        rewardsGridView.hasMysteryBoxInfoButtons = true;
        buyItemsButton = GameProductBuyButton.Build(panel, "buy last chance");

        // this button is where the previous popup had its button. So an accidental second tap doesn't buy anything
        panel.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Common, "not_now"), AskWhetherToClose);
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Asks whether the player really wants to close the popup, because the offer doesn't return.</summary>
    static void AskWhetherToClose() => OpenConfirmPopup();

    static void OpenConfirmPopup() => Send(new TriggerOpenPopup(CurrentSeason.LastChanceConfirmation));

    /// <summary>Shows the missed rewards and their price. Closes the popup if there is no offer.</summary>
    void OnEnterPage()
    {
        var offer = CurrentSeason.PlayerPass.lastChancePurchase;
        var season = offer is null ? null : CurrentSeason.AllSeasonsSettings.GetSeasonPassById(offer.id);
        if (offer is null || season is null)
        {
            // waits one frame, because the popup is still opening
            CallLater(seconds: 0, ClosePopup);
            return;
        }

        houseFront.ShowHouse(season, housePictureVariant: "ajar");
        var productId = offer.GetLastChancePurchaseGameProductId(CurrentSeason.AllSeasonsSettings);
        rewardsGridView.ShowRewards(GetOfferedRewards(offer, productId));
        buyItemsButton.SetProduct(productId, onBuySuccessCallback: ClosePopup, VIRTUAL_TRANSACTION_EXTRA_INFO, textButton: "");

        CallLater(SecondsUntilSeen, () => MarkAsSeenIfOpen(offer.id));
    }

    /// <summary>Marks the offer as seen, so that it doesn't open by itself again. Does nothing if the popup is closed.</summary>
    static void MarkAsSeenIfOpen(string seasonId)
    {
        var isOpenOrCovered = GameData.Pages.popupStack.Contains(CurrentSeason.LastChancePopup);
        if (isOpenOrCovered)
            SeasonPassController.MarkLastChanceOfferAsSeen(seasonId);
    }

    /// <summary>
    /// Returns the rewards that the player can buy. With the premium pass, they depend on the reached level. All other players get those of the store product.
    /// </summary>
    static IEnumerable<RewardValueDataWithString> GetOfferedRewards(LastChancePurchaseSeasonPassData offer, string productId)
    {
        if (offer.premium)
            return offer.rewards;

        var product = GameData.StoreSettings.storeData.GetProductByID(productId);
        return product?.rewards ?? [];
    }
}
