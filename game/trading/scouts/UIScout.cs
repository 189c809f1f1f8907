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
            row.AddColumn(words => view.AddTexts(words, TextAlign.Left, 66), Theme.SpacingXS).SetSize(grow: 1);
            row.AddColumn(view.AddButtons, Theme.SpacingXS).SetSize(ButtonWidth);
        });
    }

    /// <summary>Builds the view of the scout's search as a narrow card. A second card beside it offers the exchange of an item.</summary>
    public static UIScout BuildCard(SceneObject parent)
    {
        var cardPadding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
        var card = parent.AddColumn(spacing: Theme.SpacingXS, padding: cardPadding, name: "search").SetSize(CardWidth);
        card.AddBackground(cardStyle);
        return card.Add<UIScout>(view =>
        {
            var place = card.AddChild("picture").SetSize(height: PictureSize);
            place.AddChild("disc").PinAt(Anchor.Centre, size: new(PictureSize)).AddBackground(Theme.Disc);
            view.icon = place.AddEmptyPicture(PictureSize - Theme.SpacingM);
            view.icon.PinAt(Anchor.Centre, size: new(PictureSize - Theme.SpacingM));
            view.AddTexts(card, TextAlign.Centre, -1);
            card.AddFlexibleSpace();
            view.AddButtons(card);
        });
    }

    void AddTexts(SceneObject parent, TextAlign align, float textHeight)
    {
        subTitleText = parent.AddEmptyText(Theme.Heading with { FontSize = 20, Align = align });
        titleText = parent.AddEmptyText(Theme.Label with { Align = align });
        if (textHeight < 0)
            return;

        statusText = parent.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 12 });
        statusText.Object.SetSize(height: textHeight);
    }

    void AddButtons(SceneObject parent)
    {
        searchDurationRow = parent.AddRow(time =>
        {
            time.AddIcon("clock", 22);
            timerPreviewText = time.AddEmptyText(Theme.Label with { FontSize = 16 });
        }, Theme.SpacingXS, name: "lasts").SetSize(height: 26).AlignChildren(Anchor.Centre);
        currentTimer = parent.AddTimer(ButtonWidth);
        buyScoutButton = parent.AddCostButton("", name: "send her");
        goToButton = parent.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Collection, "scout_go_there"), GoTo, name: "go there").AddAccidentalTapGuard();
    }

    public void Fill(ScoutItemsBase scout)
    {
        scoutItemsBase = scout;
        var status = scout.GetStatus();
        icon.Picture = scout is ScoutItemsCategory ? Icons.GetPortrait(scout.scoutSubType.ToLowerInvariant()) : Icons.GetPortrait("scout_glass");
        (titleText.Content, subTitleText.Content) = (scout.TitleText(), scout.SubTitleText());
        statusText?.Content = status switch
        {
            ScoutItemsBase.Status.WAIT_CONDITION => scout.ConditionScoutPopupText(),
            ScoutItemsBase.Status.LOCKED => scout.GetLockedText(),
            ScoutItemsBase.Status.CAN_BUY_AND_REPLACE => $"{scout.BuyScoutPopupText()} {StringTables.Get(TextTables.Collection, "scout_replaces")}",
            ScoutItemsBase.Status.IN_PROGRESS => StringTables.Get(TextTables.Collection, "scout_is_there"),
            _ => scout.BuyScoutPopupText(),
        };
        var isRunning = status == ScoutItemsBase.Status.IN_PROGRESS;
        var canBuy = status is ScoutItemsBase.Status.CAN_BUY or ScoutItemsBase.Status.CAN_BUY_AND_REPLACE or ScoutItemsBase.Status.OFFER_BUY;
        searchDurationRow.SetActive(canBuy);
        timerPreviewText.Content = HelperConvertAndFormat.SecondsToTimeText((scout.scoutData?.durationMinutes ?? 0) * 60);
        buyScoutButton.Object.SetActive(canBuy);
        if (canBuy)
            buyScoutButton.FillCheckCostButton(() => OnBuySuccess().Forget(), StringTables.Get(TextTables.Collection, "scout_send"), scout.GetCost());
        currentTimer.Object.SetActive(isRunning);
        goToButton.Object.SetActive(isRunning);
        if (isRunning)
            currentTimer.SetTimer(GameData.Get<RuntimeScoutScriptable>().Data.dropRateBuff.endDateTime, static () => Send(new OnUpdateScout()));
    }

    public void GoTo() => scoutItemsBase?.GoTo();

    async Task OnBuySuccess()
    {
        HelperCore.TriggerAudio("scout_goes");
        await scoutItemsBase!.BuyScout();
    }
}
