using Vantor.Scout;

namespace Vantor.UI;

/// <summary>Shows one search by the scout: its collection or category, and its price or its remaining time.</summary>
public sealed class UIScout : Component
{
    const float PictureSize = 104, ButtonWidth = 220, RowHeight = 214, CardWidth = 264;

    static readonly BoxStyle cardStyle = Theme.Card with { ShadowWidth = 0 };

    public Image icon = null!;
    public Text titleText = null!, subTitleText = null!, timerPreviewText = null!;
    public Text? statusText;
    public TimerUI currentTimer = null!;
    public CostButtonUI buyScoutButton = null!;
    public ButtonUI goToButton = null!;
    public SceneObject searchDurationRow = null!;

    public ScoutItemsBase? scoutItemsBase { get; private set; }

    /// <summary>Builds the view as a row that fills the width of the panel.</summary>
    public static UIScout Build(SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingM, padding: new Insets(Theme.SpacingL, Theme.SpacingM), name: "search")
            .SetSize(height: RowHeight).CentreChildrenVertically();
        row.AddBackground(cardStyle);
        return row.Add<UIScout>(view =>
        {
            view.icon = row.AddEmptyPicture(PictureSize);
            var textColumn = row.AddColumn(spacing: Theme.SpacingXS).SetSize(grow: 1);
            view.AddTitles(textColumn, TextAlign.Left);
            view.statusText = textColumn.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 12 });
            view.statusText.Object.SetSize(height: 66);

            var buttonColumn = row.AddColumn(spacing: Theme.SpacingXS).SetSize(ButtonWidth);
            view.AddButtons(buttonColumn);
        });
    }

    /// <summary>Builds the view as a narrow card, which leaves space for the card that offers an exchange of items.</summary>
    public static UIScout BuildCard(SceneObject parent)
    {
        var cardPadding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
        var card = parent.AddColumn(spacing: Theme.SpacingXS, padding: cardPadding, name: "search").SetSize(CardWidth);
        card.AddBackground(cardStyle);
        return card.Add<UIScout>(view =>
        {
            view.icon = AddPictureOnDisc(card);
            view.AddTitles(card, TextAlign.Centre);
            card.AddFlexibleSpace();
            view.AddButtons(card);
        });
    }

    static Image AddPictureOnDisc(SceneObject card)
    {
        var pictureArea = card.AddChild("picture").SetSize(height: PictureSize);
        pictureArea.AddChild("disc").PinAt(Anchor.Centre, size: new(PictureSize)).AddBackground(Theme.Disc);

        const float sizeInsideDisc = PictureSize - Theme.SpacingM;
        var picture = pictureArea.AddEmptyPicture(sizeInsideDisc);
        picture.PinAt(Anchor.Centre, size: new(sizeInsideDisc));
        return picture;
    }

    /// <summary>Adds the name of the collection or category, and below it the title that all searches of this type share.</summary>
    void AddTitles(SceneObject parent, TextAlign align)
    {
        subTitleText = parent.AddEmptyText(Theme.Heading with { FontSize = 20, Align = align });
        titleText = parent.AddEmptyText(Theme.Label with { Align = align });
    }

    /// <summary>Adds the parts that are visible before a search (its duration and the button that buys it), and those that are visible during the search
    /// (the remaining time and the button that leads to its auctions).</summary>
    void AddButtons(SceneObject parent)
    {
        searchDurationRow = parent.AddRow(spacing: Theme.SpacingXS, name: "lasts").SetSize(height: 26).AlignChildren(Anchor.Centre);
        searchDurationRow.AddIcon("clock", 22);
        timerPreviewText = searchDurationRow.AddEmptyText(Theme.Label with { FontSize = 16 });
        currentTimer = parent.AddTimer(ButtonWidth);

        buyScoutButton = parent.AddCostButton(label: "", name: "send her");
        goToButton = parent.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Collection, "scout_go_there"), GoTo, name: "go there").AddAccidentalTapGuard();
    }

    /// <summary>Shows a search: a picture, its texts, and its price or its remaining time.</summary>
    public void Fill(ScoutItemsBase search)
    {
        scoutItemsBase = search;

        // each category has a picture; a search for a collection is shown as a magnifying glass
        var pictureName = search is ScoutItemsCategory ? search.scoutSubType.ToLowerInvariant() : "scout_glass";
        icon.Picture = Icons.GetModelPicture(pictureName);
        titleText.Content = search.TitleText();
        subTitleText.Content = search.SubTitleText();

        // only the wide view has this text
        var status = search.GetStatus();
        statusText?.Content = GetStatusText(search, status);

        var canBuy = status is ScoutItemsBase.Status.CAN_BUY or ScoutItemsBase.Status.CAN_BUY_AND_REPLACE or ScoutItemsBase.Status.OFFER_BUY;
        ShowPrice(search, canBuy);
        ShowRemainingTime(isRunning: status == ScoutItemsBase.Status.IN_PROGRESS);
    }

    /// <summary>Shows the duration of a search and the button that buys it, or hides both.</summary>
    void ShowPrice(ScoutItemsBase scout, bool canBuy)
    {
        searchDurationRow.SetActive(canBuy);
        timerPreviewText.Content = HelperConvertAndFormat.SecondsToTimeText((scout.scoutData?.durationMinutes ?? 0) * 60);
        buyScoutButton.Object.SetActive(canBuy);
        if (canBuy)
            buyScoutButton.FillCheckCostButton(() => OnBuySuccess().Forget(), StringTables.Get(TextTables.Collection, "scout_send"), scout.GetCost());
    }

    /// <summary>Shows the remaining time of the running search and the button that leads to its auctions, or hides both.</summary>
    void ShowRemainingTime(bool isRunning)
    {
        currentTimer.Object.SetActive(isRunning);
        goToButton.Object.SetActive(isRunning);
        if (isRunning)
            GameData.Get<RuntimeScoutScriptable>().StartSearchTimer(currentTimer);
    }

    /// <summary>Returns what the scout says about a search.</summary>
    static string GetStatusText(ScoutItemsBase scout, ScoutItemsBase.Status status) => status switch
    {
        ScoutItemsBase.Status.WAIT_CONDITION => scout.ConditionScoutPopupText(),
        ScoutItemsBase.Status.LOCKED => scout.GetLockedText(),
        ScoutItemsBase.Status.CAN_BUY_AND_REPLACE => $"{scout.BuyScoutPopupText()} {StringTables.Get(TextTables.Collection, "scout_replaces")}",
        ScoutItemsBase.Status.IN_PROGRESS => StringTables.Get(TextTables.Collection, "scout_is_there"),
        _ => scout.BuyScoutPopupText(),
    };

    public void GoTo() => scoutItemsBase?.GoTo();

    /// <summary>Buys the search. Called when the player has tapped the button and can pay.</summary>
    async Task OnBuySuccess()
    {
        HelperCore.TriggerAudio("scout_goes");
        await scoutItemsBase!.BuyScout();
    }
}
