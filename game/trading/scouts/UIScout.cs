using Vantor.Scout;

namespace Vantor.UI;

/// <summary>One search as it is offered: what for, at what price, or how long it still runs.</summary>
public sealed class UIScout : Component
{
    const float Picture = 104, SmallPicture = 56, Button = 220, Height = 214, SmallHeight = 62;

    public Image icon = null!;
    public Text titleText = null!, subTitleText = null!, popupText = null!, timerPreviewText = null!;
    public TimerUI currentTimer = null!;
    public CostButtonUI buyScoutButton = null!;
    public ButtonUI goToButton = null!;
    public SceneObject preview = null!;

    bool isSmall;

    public ScoutItemsBase? scoutItemsBase { get; private set; }

    public static UIScout Build(SceneObject parent)
    {
        var row = parent.Row(null, Theme.Room, name: "search").Sized(height: Height).Centred();
        return row.Add<UIScout>(view =>
        {
            view.icon = row.Picture(null, Picture);
            row.Column(words =>
            {
                view.subTitleText = words.Text("", Theme.Heading);
                view.titleText = words.Text("", Theme.Label);
                view.popupText = words.Text("", Theme.Body with { Size = 16, MinSize = 12 });
                view.popupText.Object.Sized(height: 66);
            }, Theme.Gap).Sized(grow: 1);
            row.Column(buttons =>
            {
                view.preview = buttons.Row(time =>
                {
                    time.Icon("clock", 22);
                    view.timerPreviewText = time.Text("", Theme.Label with { Size = 16 });
                }, Theme.Gap, name: "lasts").Sized(height: 26).Centred();
                view.preview.Get<RowGroup>()!.Alignment = new(0.5f);
                view.currentTimer = buttons.Timer(Button);
                view.buyScoutButton = buttons.CostButton("", name: "send her");
                view.goToButton = buttons.ActionButton(Style.Go, new LocalizedText(Texts.Collection, "scout_go_there"), view.GoTo, name: "go there");
            }, Theme.Gap).Sized(Button);
        });
    }

    /// <summary>Tells only the most important, above something else.</summary>
    public void SetSmall(bool isSmall)
    {
        Object.Sized(height: isSmall ? SmallHeight : Height);
        icon.Object.Sized(isSmall ? SmallPicture : Picture, isSmall ? SmallPicture : Picture);
        currentTimer.Object.SetActive(!isSmall);
        popupText.Object.SetActive(!isSmall);
        this.isSmall = isSmall;
    }

    public void Fill(ScoutItemsBase scout)
    {
        scoutItemsBase = scout;
        var status = scout.GetStatus();
        icon.Picture = scout is ScoutItemsCategory ? Icons.Portrait(scout.scoutSubType.ToLowerInvariant()) : Icons.Portrait("scout_glass");
        (titleText.Content, subTitleText.Content) = (scout.TitleText(), scout.SubTitleText());
        popupText.Content = status switch
        {
            ScoutItemsBase.Status.WAIT_CONDITION => scout.ConditionScoutPopupText(),
            ScoutItemsBase.Status.LOCKED => StringTables.Get(Texts.Collection, "scout_locked"),
            ScoutItemsBase.Status.CAN_BUY_AND_REPLACE => $"{scout.BuyScoutPopupText()} {StringTables.Get(Texts.Collection, "scout_replaces")}",
            ScoutItemsBase.Status.IN_PROGRESS => StringTables.Get(Texts.Collection, "scout_is_there"),
            _ => scout.BuyScoutPopupText(),
        };
        var (runs, canBuy) = (status == ScoutItemsBase.Status.IN_PROGRESS, status is ScoutItemsBase.Status.CAN_BUY or ScoutItemsBase.Status.CAN_BUY_AND_REPLACE or ScoutItemsBase.Status.OFFER_BUY);
        preview.SetActive(canBuy);
        timerPreviewText.Content = HelperConvertAndFormat.SecondsToTimeText((scout.scoutData?.durationMinutes ?? 0) * 60);
        buyScoutButton.Object.SetActive(canBuy);
        if (canBuy)
            buyScoutButton.FillCheckCostButton(() => OnBuySuccess().Forget(), StringTables.Get(Texts.Collection, "scout_send"), scout.GetCost());
        currentTimer.Object.SetActive(runs && !isSmall);
        goToButton.Object.SetActive(runs);
        if (runs)
            currentTimer.SetTimer(Containers.Get<RuntimeScoutScriptable>().Data.dropRateBuff.endDateTime, static () => Send(new OnUpdateScout()));
    }

    public void GoTo() => scoutItemsBase?.GoTo();

    async Task OnBuySuccess()
    {
        HelperCore.TriggerAudio("scout_goes");
        await scoutItemsBase!.BuyScout();
    }
}
