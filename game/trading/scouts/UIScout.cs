using Vantor.Scout;

namespace Vantor.UI;

/// <summary>Shows one search by the scout: the missing items, and its price or its remaining time.</summary>
public sealed class UIScout : Component
{
    const float Picture = 104, Button = 220, Height = 214, CardWidth = 264;

    static readonly BoxStyle ground = Theme.Card with { Shadow = 0 };

    public Image icon = null!;
    public Text titleText = null!, subTitleText = null!, timerPreviewText = null!;
    public Text? popupText;
    public TimerUI currentTimer = null!;
    public CostButtonUI buyScoutButton = null!;
    public ButtonUI goToButton = null!;
    public SceneObject preview = null!;

    public ScoutItemsBase? scoutItemsBase { get; private set; }

    /// <summary>Builds the view as a row that fills the width of the panel.</summary>
    public static UIScout Build(SceneObject parent)
    {
        var row = parent.Row(null, Theme.SpacingM, new Insets(Theme.SpacingL, Theme.SpacingM), "search").SetSize(height: Height).CentreChildren();
        row.AddBackground(ground);
        return row.Add<UIScout>(view =>
        {
            view.icon = row.Picture(null, Picture);
            row.Column(words => view.AddWords(words, TextAlign.Left, 66), Theme.SpacingXS).SetSize(grow: 1);
            row.Column(view.AddButtons, Theme.SpacingXS).SetSize(Button);
        });
    }

    /// <summary>Builds the view as a card, to stand beside another card.</summary>
    public static UIScout BuildCard(SceneObject parent)
    {
        var card = parent.Column(null, Theme.SpacingXS, new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL), "search")
            .SetSize(CardWidth);
        card.AddBackground(ground);
        return card.Add<UIScout>(view =>
        {
            var place = card.Child("picture").SetSize(height: Picture);
            place.Child("disc").PinAt(new(0.5f), new(Picture)).AddBackground(Theme.Disc);
            view.icon = place.Picture(null, Picture - Theme.SpacingM);
            view.icon.Object.PinAt(new(0.5f), new(Picture - Theme.SpacingM));
            view.AddWords(card, TextAlign.Centre, -1);
            card.FlexibleSpace();
            view.AddButtons(card);
        });
    }

    void AddWords(SceneObject parent, TextAlign align, float textHeight)
    {
        subTitleText = parent.Text("", Theme.Heading with { Size = 20, Align = align });
        titleText = parent.Text("", Theme.Label with { Align = align });
        if (textHeight < 0)
            return;
        popupText = parent.Text("", Theme.Body with { Size = 16, MinSize = 12 });
        popupText.Object.SetSize(height: textHeight);
    }

    void AddButtons(SceneObject parent)
    {
        preview = parent.Row(time =>
        {
            time.Icon("clock", 22);
            timerPreviewText = time.Text("", Theme.Label with { Size = 16 });
        }, Theme.SpacingXS, name: "lasts").SetSize(height: 26).CentreChildren();
        preview.Get<RowLayout>()!.Alignment = new(0.5f);
        currentTimer = parent.Timer(Button);
        buyScoutButton = parent.CostButton("", name: "send her");
        goToButton = parent.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Collection, "scout_go_there"), GoTo, name: "go there").AddTapGuard();
    }

    public void Fill(ScoutItemsBase scout)
    {
        scoutItemsBase = scout;
        var status = scout.GetStatus();
        icon.Picture = scout is ScoutItemsCategory ? Icons.Portrait(scout.scoutSubType.ToLowerInvariant()) : Icons.Portrait("scout_glass");
        (titleText.Content, subTitleText.Content) = (scout.TitleText(), scout.SubTitleText());
        popupText?.Content = status switch
        {
            ScoutItemsBase.Status.WAIT_CONDITION => scout.ConditionScoutPopupText(),
            ScoutItemsBase.Status.LOCKED => scout.LockedText(),
            ScoutItemsBase.Status.CAN_BUY_AND_REPLACE => $"{scout.BuyScoutPopupText()} {StringTables.Get(Texts.Collection, "scout_replaces")}",
            ScoutItemsBase.Status.IN_PROGRESS => StringTables.Get(Texts.Collection, "scout_is_there"),
            _ => scout.BuyScoutPopupText(),
        };
        var (isRunning, canBuy) = (status == ScoutItemsBase.Status.IN_PROGRESS,
            status is ScoutItemsBase.Status.CAN_BUY or ScoutItemsBase.Status.CAN_BUY_AND_REPLACE or ScoutItemsBase.Status.OFFER_BUY);
        preview.SetActive(canBuy);
        timerPreviewText.Content = HelperConvertAndFormat.SecondsToTimeText((scout.scoutData?.durationMinutes ?? 0) * 60);
        buyScoutButton.Object.SetActive(canBuy);
        if (canBuy)
            buyScoutButton.FillCheckCostButton(() => OnBuySuccess().Forget(), StringTables.Get(Texts.Collection, "scout_send"), scout.GetCost());
        currentTimer.Object.SetActive(isRunning);
        goToButton.Object.SetActive(isRunning);
        if (isRunning)
            currentTimer.SetTimer(DataContainers.Get<RuntimeScoutScriptable>().Data.dropRateBuff.endDateTime, static () => Send(new OnUpdateScout()));
    }

    public void GoTo() => scoutItemsBase?.GoTo();

    async Task OnBuySuccess()
    {
        HelperCore.TriggerAudio("scout_goes");
        await scoutItemsBase!.BuyScout();
    }
}
