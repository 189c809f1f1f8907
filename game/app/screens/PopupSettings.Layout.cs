using static Vantor.UI.ScreenParts;

namespace Vantor.UI;

public partial class PopupSettings
{
    const float TileHeight = 112, DiscSize = 58;

    public static PopupSettings Build(SceneObject layer) => layer.Screen<PopupSettings>(static popup =>
    {
        var page = popup.Object.Dialog(StartUpText("settings_title"), popup.Fill, width: 680, close: popup.ClosePopup).Page(PageName);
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
            row.Text(StartUpText("settings_language")).Object.Sized(grow: 1);
            localizationPreviousButton = row.IconButton(Style.See, "left", ChangeToPreviousLanguage, Theme.Finger);
            row.Text(StartUpText("language_name"), Theme.CardName with { Size = 18 }).Object.Sized(150);
            localizationNextButton = row.IconButton(Style.See, "right", ChangeToNextLanguage, Theme.Finger);
        });
        panel.Line(row =>
        {
            row.Column(ids =>
            {
                userIdText = ids.Text("", Theme.Body with { Size = 16, MinSize = 10, Wraps = false });
                ids.Add<FirebaseUserIdView>(view => view.userIdText = ids.Text("", Theme.Note with { MinSize = 9, Wraps = false }));
            }, gap: 2).Sized(grow: 1);
            var copy = row.Child("copy").Sized(Theme.Finger, Theme.Finger).Add<CopyPlayerId>(copy => copy.playerId = userIdText);
            copy.Object.CopyButton(copy.CopyToClipboard, Theme.Finger).Object.Filling();
        });
        var support = Object.Add<UserSupport>();
        panel.Row(row =>
        {
            googlePlayButton = row.ActionButton(Style.Go, StartUpText("settings_link"), () => StartLinkAccounts(SignOnController.SignOnType.GOOGLE_PLAY)).Object;
            row.ActionButton(Style.See, StartUpText("support"), support.GoToEmailSupport);
            row.ActionButton(Style.Quiet, StartUpText("settings_privacy"), OpenPrivacy);
        });
        panel.Row(row =>
        {
            row.LinkButton(StartUpText("terms"), ShowTerms);
            row.LinkButton(StartUpText("privacy_policy"), ShowPrivacy);
        });
    }

    /// <summary>Creates a toggle button with an icon. The second returned object is visible while the option is off.</summary>
    static (Button Button, SceneObject Off) Tile(SceneObject row, string text, string icon, Action action)
    {
        SceneObject off = null!;
        var button = row.Pressable(Theme.ButtonOf(Style.Quiet).Box, action, text, face =>
        {
            Disc(face, Theme.DiscOn, icon);
            off = Disc(face, Theme.DiscOff, icon);
            var mark = off.Child("mark").Pinned(new(1, 0), new(26), new(6, -2));
            mark.Painted(Theme.Badge);
            mark.Icon("cross").Object.Pinned(new(0.5f), new(12));
            face.Text(StartUpText(text), Theme.CardName with { Wraps = false }).Object.Pinned(new(0.5f, 0), new(116, 24), new(0, 9));
        }).Heard();
        button.Object.Sized(height: TileHeight, grow: 1);
        return (button, off);

        static SceneObject Disc(SceneObject face, BoxStyle style, string icon)
        {
            var disc = face.Child("disc").Pinned(new(0.5f, 1), new(DiscSize), new(0, -Theme.Space));
            disc.Painted(style);
            disc.Icon(icon).Object.Pinned(new(0.5f), new Vector2(DiscSize * 0.55f));
            return disc;
        }
    }
}
