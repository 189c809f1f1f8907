using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class PopupSettings
{
    const float TileHeight = 112, DiscSize = 58;

    public static PopupSettings Build(SceneObject layer) => layer.Screen<PopupSettings>(static popup =>
    {
        var page = popup.Object.Dialog(StartUpText("settings_title"), popup.Fill, width: 680, close: popup.ClosePopup).AsPage(PageName);
        page.onEnterPage.Add(popup.UpdateScreen);
    });

    void Fill(SceneObject panel)
    {
        panel.Row(row =>
        {
            (_, soundOff) = Tile(row, "settings_sound", "speaker", ChangeSound);
            (_, musicOff) = Tile(row, "settings_music", "music", ChangeMusic);
            (_, ambienceOff) = Tile(row, "settings_ambience", "leaf", ChangeAmbience);
            (buttonPushNotification, pushNotificationOff) = Tile(row, "settings_notifications", "bell_white", ChangePushNotifications);
        });
        panel.Line(row =>
        {
            row.Text(StartUpText("settings_language")).Object.SetSize(grow: 1);
            localizationPreviousButton = row.IconButton(ButtonStyle.See, "left", ChangeToPreviousLanguage, Theme.MinTouchSize);
            row.Text(StartUpText("language_name"), Theme.CardName with { Size = 18 }).Object.SetSize(150);
            localizationNextButton = row.IconButton(ButtonStyle.See, "right", ChangeToNextLanguage, Theme.MinTouchSize);
        });
        panel.Line(row =>
        {
            row.Column(ids =>
            {
                userIdText = ids.Text("", Theme.Body with { Size = 16, MinSize = 10, Wraps = false });
                ids.Add<FirebaseUserIdView>(view => view.userIdText = ids.Text("", Theme.Note with { MinSize = 9, Wraps = false }));
            }, spacing: 2).SetSize(grow: 1);
            var copy = row.Child("copy").SetSize(Theme.MinTouchSize, Theme.MinTouchSize).Add<CopyPlayerId>(copy => copy.playerId = userIdText);
            copy.Object.CopyButton(copy.CopyToClipboard, Theme.MinTouchSize).Object.FillParent();
        });
        var support = Object.Add<UserSupport>();
        panel.Row(row =>
        {
            googlePlayButton = row.ActionButton(ButtonStyle.Go, StartUpText("settings_link"),
                () => StartLinkAccounts(SignOnController.SignOnType.GOOGLE_PLAY)).Object;
            row.ActionButton(ButtonStyle.See, StartUpText("support"), support.GoToEmailSupport);
            row.ActionButton(ButtonStyle.Secondary, StartUpText("settings_privacy"), OpenPrivacy);
        });
        panel.Row(row =>
        {
            row.LinkButton(StartUpText("terms"), ShowTerms);
            row.LinkButton(StartUpText("privacy_policy"), ShowPrivacy);
        });
    }

    /// <summary>Creates a button that switches an option on and off. The second returned object is visible while the option is off.</summary>
    static (Button Button, SceneObject Off) Tile(SceneObject row, string text, string icon, Action action)
    {
        SceneObject offIcon = null!;
        var button = row.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, action, text, face =>
        {
            AddDisc(face, Theme.DiscOn, icon);
            offIcon = AddDisc(face, Theme.DiscOff, icon);
            var mark = offIcon.Child("mark").PinAt(new(1, 0), new(26), new(6, -2));
            mark.AddBackground(Theme.Badge);
            mark.Icon("cross").Object.PinAt(new(0.5f), new(12));
            face.Text(StartUpText(text), Theme.CardName with { Wraps = false }).Object.PinAt(new(0.5f, 0), new(116, 24), new(0, 9));
        }).AddClickSound();
        button.Object.SetSize(height: TileHeight, grow: 1);
        return (button, offIcon);

        static SceneObject AddDisc(SceneObject face, BoxStyle style, string icon)
        {
            var disc = face.Child("disc").PinAt(new(0.5f, 1), new(DiscSize), new(0, -Theme.SpacingS));
            disc.AddBackground(style);
            disc.Icon(icon).Object.PinAt(new(0.5f), new Vector2(DiscSize * 0.55f));
            return disc;
        }
    }
}
