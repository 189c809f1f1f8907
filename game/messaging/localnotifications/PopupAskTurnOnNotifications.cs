namespace Vantor.UI;

/// <summary>The popup that asks whether the game may show system notifications. If the player agrees, a bell rings as an example.</summary>
public sealed class PopupAskTurnOnNotifications : Component
{
    const float PopupWidth = 640, SceneHeight = 290, RingSeconds = 1.3f;

    static readonly Vector2 BellPosition = new(46, 38), RaisedBellPosition = new(57, 128);

    Image sceneImage = null!;
    SceneObject bellObject = null!;

    static AskTurnOnNotificationsData PermissionRequests => GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data;

    static LocalizedText GetText(string key) => new(TextTables.LocalNotification, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("bob asks").FillParent();
        var popup = root.Add<PopupAskTurnOnNotifications>();
        var page = root.AddDialog(GetText("ask_title"), popup.BuildContent, PopupWidth, ClosePopup)
            .ConvertToPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS);
        page.onEnterPage.Add(popup.OnEnterPage);
        page.onExitPage.Add(popup.OnExitPopup);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        var size = new Vector2(PanelFactory.GetContentWidth(PopupWidth), SceneHeight);
        var sceneArea = panel.AddChild("door").SetSize(height: SceneHeight);
        sceneArea.Add<ClipMask>();
        sceneImage = sceneArea.AddEmptyPicture(size);
        sceneImage.FillParent();
        bellObject = sceneArea.AddPicture(Icons.GetPortrait("hand_bell"), 74).Object;
        panel.AddPopupMessage(GetText("ask_text"));
        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetText("ask_no"), ClosePopup);
            row.AddActionButton(ButtonStyle.Accent, GetText("ask_yes"), OpenAskTurnOnNotifications).PressOnEnterKey();
        });
    }

    void OnEnterPage() => ShowScene("bell_laundry-scene", BellPosition);

    void ShowScene(string pictureName, Vector2 bellPosition)
    {
        sceneImage.Picture = Icons.GetPortrait(pictureName);
        bellObject.PinAt(Anchor.Bottom, size: new(74), offset: bellPosition);
    }

    public void OpenAskTurnOnNotifications()
    {
        if (NotificationPermission.HasDevicePermission)
            return;

        Send(new TriggerAskTurnOnNotifications());
        ShowScene("bell_laundry-happy-scene", RaisedBellPosition);
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
        bellObject.TweenRotationSwing(new(0, 0, 32), RingSeconds);
        CallLater(RingSeconds, ClosePopup);
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void OnExitPopup()
    {
        // if the player closes the popup while the bell rings, the next popup must stay open
        StopAllRoutines();
        PermissionRequests.UpdateAskTurnOn();
    }
}
