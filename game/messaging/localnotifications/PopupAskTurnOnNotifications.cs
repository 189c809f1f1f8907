namespace Vantor.UI;

/// <summary>The popup that asks whether the game may show system notifications. If the player agrees, a bell rings as an example.</summary>
public sealed class PopupAskTurnOnNotifications : Component
{
    const float PopupWidth = 640, SceneHeight = 290, BellSize = 74, RingSeconds = 1.3f;

    static readonly Vector2 BellPosition = new(46, 38), RaisedBellPosition = new(57, 128);

    Image sceneImage = null!;
    SceneObject bellObject = null!;

    static AskTurnOnNotificationsData PermissionRequests => GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data;

    static LocalizedText GetText(string key) => new(TextTables.LocalNotification, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("notification question").FillParent();
        var popup = root.Add<PopupAskTurnOnNotifications>();
        var dialog = root.AddDialog(GetText("ask_title"), popup.BuildContent, PopupWidth, ClosePopup);
        var page = dialog.ConvertToPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS);
        page.onEnterPage.Add(popup.ShowLoweredBell);
        page.onExitPage.Add(popup.OnExitPopup);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        // shows a character with a bell
        var sceneArea = panel.AddChild("door").SetSize(height: SceneHeight);
        sceneArea.Add<ClipMask>();
        sceneImage = sceneArea.AddEmptyPicture(new Vector2(PanelFactory.GetContentWidth(PopupWidth), SceneHeight));
        sceneImage.FillParent();

        // the bell is a picture of its own, so that it can swing in the character's hand
        bellObject = sceneArea.AddPicture(Icons.GetModelPicture("hand_bell"), BellSize).Object;

        panel.AddPopupMessage(GetText("ask_text"));
        var buttonRow = panel.AddRow();
        buttonRow.AddActionButton(ButtonStyle.Secondary, GetText("ask_no"), ClosePopup);
        buttonRow.AddActionButton(ButtonStyle.Accent, GetText("ask_yes"), AcceptNotifications).PressOnEnterKey();
    }

    /// <summary>Shows the character before the player has answered.</summary>
    void ShowLoweredBell() => ShowScene("bell_laundry-scene", BellPosition);

    /// <summary>Shows a picture of the character, and the bell at the position of the character's hand.</summary>
    void ShowScene(string pictureName, Vector2 bellPosition)
    {
        sceneImage.Picture = Icons.GetModelPicture(pictureName);
        bellObject.PinAt(Anchor.Bottom, size: new(BellSize), offset: bellPosition);
    }

    void AcceptNotifications() => OpenAskTurnOnNotifications();

    /// <summary>Handles the answer "yes": switches the notifications on, rings the bell as an example, and then closes the popup.</summary>
    public void OpenAskTurnOnNotifications()
    {
        // further taps have no effect while the bell rings
        var hasAlreadyAccepted = NotificationPermission.HasDevicePermission;
        if (hasAlreadyAccepted)
            return;

        SwitchNotificationsOn();
        ShowScene("bell_laundry-happy-scene", RaisedBellPosition);
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
        bellObject.TweenRotationSwing(new(0, 0, 32), RingSeconds);
        CallLater(RingSeconds, ClosePopup);
    }

    /// <summary>Sends the event to which <see cref="LocalNotificationController"/> reacts by switching the notifications on.</summary>
    static void SwitchNotificationsOn() => Send(new TriggerAskTurnOnNotifications());

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Saves the time of this question, so that the popup doesn't open again too soon.</summary>
    void OnExitPopup()
    {
        // if the player closes the popup while the bell rings, the next popup must stay open
        StopAllRoutines();
        PermissionRequests.UpdateAskTurnOn();
    }
}
