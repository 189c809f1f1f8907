namespace Vantor.UI;

/// <summary>The popup that asks whether the game may show system notifications. If the player agrees, a bell rings as an example.</summary>
public sealed class PopupAskTurnOnNotifications : Component
{
    const float Width = 640, SceneHeight = 290, RingingTime = 1.3f;

    static readonly Vector2 Hand = new(46, 38), RaisedHand = new(57, 128);

    Image scene = null!;
    SceneObject bell = null!;

    static AskTurnOnNotificationsData Asked => DataContainers.Get<RuntimeAskTurnOnNotificationsScriptable>().Data;

    static LocalizedText Words(string key) => new(Texts.LocalNotification, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("bob asks").FillParent();
        var popup = root.Add<PopupAskTurnOnNotifications>();
        var page = root.Dialog(Words("ask_title"), popup.Fill, Width, ClosePopup).AsPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS);
        page.onEnterPage.Add(popup.OnEnterPage);
        page.onExitPage.Add(OnExitPopup);
        return page;
    }

    void Fill(SceneObject panel)
    {
        var size = new Vector2(PanelFactory.GetContentWidth(Width), SceneHeight);
        var sceneArea = panel.Child("door").SetSize(height: SceneHeight);
        sceneArea.Add<Mask>();
        scene = sceneArea.Picture(null, size);
        scene.Object.FillParent();
        bell = sceneArea.Picture(Icons.Portrait("hand_bell"), 74).Object;
        panel.Message(Words("ask_text"));
        panel.Row(row =>
        {
            row.ActionButton(ButtonStyle.Secondary, Words("ask_no"), ClosePopup);
            row.ActionButton(ButtonStyle.Go, Words("ask_yes"), OpenAskTurnOnNotifications).PressOnEnter();
        });
    }

    void OnEnterPage() => Show("bell_laundry-scene", Hand);

    void Show(string pictureName, Vector2 bellPosition)
    {
        scene.Picture = Icons.Portrait(pictureName);
        bell.PinAt(new(0.5f, 0), new(74), bellPosition);
    }

    public void OpenAskTurnOnNotifications()
    {
        if (NotificationPermission.IsGranted)
            return;
        Send(new TriggerAskTurnOnNotifications());
        Show("bell_laundry-happy-scene", RaisedHand);
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
        bell.TweenPunch(new(0, 0, 32), RingingTime);
        CallLater(RingingTime, ClosePopup);
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    static void OnExitPopup() => Asked.UpdateAskTurnOn();
}
