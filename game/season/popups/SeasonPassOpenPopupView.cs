namespace Vantor.UI;

/// <summary>Two popups about the current season: one announces its beginning, the other sells its premium pass.</summary>
public sealed class SeasonPassOpenPopupView : Component
{
    const float PopupWidth = 640, HouseHeight = 246;

    public UIPage thisPage = null!;
    public UISeasonPass seasonPassUI = null!;
    public GameProductBuyButton? premiumButton;
    public SeasonPassHouseFrontView? houseFront;

    /// <summary>The season that the popup showed when it opened.</summary>
    string shownSeasonId = "";

    /// <summary>Builds the popup that announces the beginning of a season.</summary>
    public static UIPage BuildAnnouncement(SceneObject canvas) =>
        BuildPopup(canvas, "season begins", static (panel, view) => view.BuildAnnouncementContent(panel));

    /// <summary>Builds the picture of the house, the season's number and remaining time, and the button that opens the season page.</summary>
    void BuildAnnouncementContent(SceneObject panel)
    {
        houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);

        var seasonRow = panel.AddRow(name: "season").CentreChildrenVertically();
        var seasonNumber = seasonRow.AddEmptyText(Theme.Heading);
        seasonNumber.Object.SetSize(grow: 1);
        var remainingTime = seasonRow.AddTimer(width: 170);

        // seasonPassUI fills both when the popup opens
        seasonPassUI.seasonNumberText = seasonNumber;
        seasonPassUI.seasonPassEndTimer = remainingTime;

        panel.AddPopupMessage(CurrentSeason.GetSeasonText("season_begins"));
        panel.AddActionButton(ButtonStyle.Accent, CurrentSeason.GetSeasonText("season_enter"), GoToSeasonPage).PressOnEnterKey();
    }

    static void GoToSeasonPage()
    {
        ClosePopup();
        CityPages.OpenPage(CurrentSeason.SeasonPageName);
    }

    /// <summary>Builds the popup that sells the premium pass.</summary>
    public static UIPage BuildPremium(SceneObject canvas) =>
        BuildPopup(canvas, "golden rooms", static (panel, view) => view.BuildPremiumContent(panel));

    /// <summary>Builds pictures of two rewards side by side, a text about the pass, and the button that buys it.</summary>
    void BuildPremiumContent(SceneObject panel)
    {
        var rewardRow = panel.AddRow(spacing: Theme.SpacingL, name: "season rewards");
        var mainReward = SeasonIconView.Build(rewardRow, size: 190);
        var sideReward = SeasonIconView.Build(rewardRow, size: 190);
        rewardRow.ShareWidthAmongChildren();

        // seasonPassUI fills both when the popup opens
        seasonPassUI.sellPremiumIcon = mainReward;
        seasonPassUI.sidePremiumIcons = [sideReward];

        panel.AddPopupMessage(CurrentSeason.GetSeasonText("season_golden_rooms_text"));
        premiumButton = GameProductBuyButton.Build(panel, "buy pass");
    }

    /// <summary>Builds a popup with the season's name as its title.</summary>
    static UIPage BuildPopup(SceneObject canvas, string name, Action<SceneObject, SeasonPassOpenPopupView> addContent)
    {
        var root = canvas.AddChild(name).FillParent();
        var view = root.Add<SeasonPassOpenPopupView>(created => created.seasonPassUI = root.Add<UISeasonPass>());
        var dialog = root.AddDialogWithUntranslatedTitle(title: "", panel => addContent(panel, view), PopupWidth, close: ClosePopup);

        // seasonPassUI fills the title when the popup opens
        view.seasonPassUI.seasonNameText = root.Find("title")!.Get<Text>();

        var page = dialog.ConvertToPage();
        page.onEnterPage.Add(view.OnEntePage);
        page.onExitPage.Add(view.seasonPassUI.Dispose);
        view.thisPage = page;
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Shows the season of the player's pass. Closes the popup if there is none.</summary>
    void OnEntePage()
    {
        var season = CurrentSeason.SeasonOfPlayerPass;
        if (season is null)
        {
            // waits one frame, because the popup is still opening
            CallLater(seconds: 0, ClosePopup);
            return;
        }

        shownSeasonId = season.id;
        seasonPassUI.Fill(season, onTimesUp: ClosePopup);
        SeasonPassController.MarkSeasonAsSeen(season.id);

        // the announcement has a house, and the popup that sells the pass has a button
        houseFront?.OpenAllShutters(season);
        premiumButton?.SetProduct(CurrentSeason.AllSeasonsSettings.premiumGameproductId, OnBuyPremium, extraInfo: "", textButton: "");
    }

    static void OnBuyPremium()
    {
        Send(new OnSeasonPassPremiumBought());
        ClosePopup();
    }

    protected override void OnStep()
    {
        // only the popup that sells the pass has this button
        if (premiumButton is not null && HelperCore.IsFrameToUpdate())
            UpdateOffer(premiumButton);
    }

    /// <summary>Closes the popup if its offer is outdated. While the popup is closed, updates whether it will have a buy button.</summary>
    void UpdateOffer(GameProductBuyButton buyButton)
    {
        var isPopupOpen = thisPage.isPageEnabled;
        if (!isPopupOpen)
            buyButton.Object.SetActive(CurrentSeason.CanBuyPremium);
        else if (IsOfferOutdated() && !buyButton.IsBuying)
            ClosePopup();
    }

    /// <summary>Returns whether a new season has begun, or the player has received the pass in the meantime, for example by a late payment.</summary>
    bool IsOfferOutdated()
    {
        var season = CurrentSeason.SeasonOfPlayerPass;
        if (season is null)
            return false;

        var hasNewSeason = season.id != shownSeasonId;
        var ownsPass = CurrentSeason.PlayerPass.premium;
        return hasNewSeason || ownsPass;
    }
}
