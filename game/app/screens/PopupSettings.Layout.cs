using System.Numerics;
using Engine;
using Vantor.RuntimeData;
using Vantor.UI.Kit;
using static Vantor.UI.ScreenParts;

namespace Vantor.UI;

public partial class PopupSettings
{
    const float TileHeight = 112, DiscSize = 58;

    public static PopupSettings Build(SceneObject layer) => layer.Screen<PopupSettings>(static popup => popup.Object.Dialog(StartUpText("settings_title"), panel =>
    {
        panel.Row(row =>
        {
            (_, popup.soundOff) = Tile(row, "settings_sound", "speaker", "speaker_off", popup.ChangeSound);
            (_, popup.musicOff) = Tile(row, "settings_music", "music", "music", popup.ChangeMusic);
            (_, popup.ambienceOff) = Tile(row, "settings_ambience", "leaf", "leaf", popup.ChangeAmbience);
            (popup.buttonPushNotification, popup.pushNotificationOff) = Tile(row, "settings_notifications", "bell_white", "bell_off", popup.ChangePushNotifications);
        });
        panel.Line(row =>
        {
            row.Text(StartUpText("settings_language")).Object.Sized(grow: 1);
            popup.localizationPreviousButton = row.IconButton(Style.See, "left", popup.ChangeToPreviousLanguage, Theme.Finger).Heard();
            row.Text(StartUpText("language_name"), Theme.CardName with { Size = 18 }).Object.Sized(150);
            popup.localizationNextButton = row.IconButton(Style.See, "right", popup.ChangeToNextLanguage, Theme.Finger).Heard();
        });
        panel.Line(row =>
        {
            row.Column(ids =>
            {
                popup.userIdText = ids.Text("", Theme.Body with { Size = 16, MinSize = 10, Wraps = false });
                ids.Add<FirebaseUserIdView>(view => view.userIdText = ids.Text("", Theme.Note with { MinSize = 9, Wraps = false }));
            }, gap: 2).Sized(grow: 1);
            var copy = row.Child("copy").Sized(Theme.Finger, Theme.Finger).Add<CopyPlayerId>(copy => copy.playerId = popup.userIdText);
            copy.Object.IconButton(Style.Quiet, "copy", copy.CopyToClipboard, Theme.Finger).Heard().Object.Filling();
            popup.googlePlayButton = row.ActionButton(Style.Go, StartUpText("settings_link"), () => popup.StartLinkAccounts(SignOnController.SignOnType.GOOGLE_PLAY), 170, 48).Object;
        });
        var support = popup.Object.Add<UserSupport>();
        panel.Row(row =>
        {
            row.ActionButton(Style.See, StartUpText("support"), support.GoToEmailSupport);
            row.ActionButton(Style.Quiet, StartUpText("settings_privacy"), popup.OpenPrivacy);
        });
        panel.Row(row =>
        {
            row.LinkButton(StartUpText("terms"), popup.ShowTerms);
            row.LinkButton(StartUpText("privacy_policy"), popup.ShowPrivacy);
        });
    }, width: 640, close: popup.ClosePopup).Page("close", PageName));

    /// <summary>A switch with a picture; the second result covers the picture while it is off.</summary>
    static (Button Button, SceneObject Off) Tile(SceneObject row, string text, string iconOn, string iconOff, Action action)
    {
        SceneObject off = null!;
        var button = row.Pressable(Theme.ButtonOf(Style.Quiet).Box, action, text, face =>
        {
            Disc(face, Theme.DiscOn, iconOn);
            off = Disc(face, Theme.DiscOff, iconOff);
            face.Text(StartUpText(text), Theme.CardName with { Wraps = false }).Object.Pinned(new(0.5f, 0), new(116, 24), new(0, 9));
        }).Heard();
        button.Object.Sized(height: TileHeight, grow: 1);
        return (button, off);

        static SceneObject Disc(SceneObject face, BoxStyle style, string icon)
        {
            var disc = face.Child("disc").Pinned(new(0.5f, 1), new(DiscSize), new(0, -Theme.Space));
            disc.Add<Shape>(shape => (shape.Style, shape.RaycastTarget) = (style, false));
            disc.Icon(icon).Object.Pinned(new(0.5f), new Vector2(DiscSize * 0.55f));
            return disc;
        }
    }
}
