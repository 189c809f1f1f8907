using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

public partial class PopupSettings
{
    const float ToggleButtonHeight = 112, IconDiscSize = 58;

    public static PopupSettings Build(SceneObject layer) => layer.AddScreen<PopupSettings>(static popup =>
    {
        var page = popup.Object.AddDialog(GetStartUpText("settings_title"), popup.Fill, width: 680, close: popup.ClosePopup).ConvertToPage(PageName);
        page.onEnterPage.Add(popup.UpdateScreen);
    });

    void Fill(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            (_, soundOff) = AddToggleButton(row, "settings_sound", "speaker", ChangeSound);
            (_, musicOff) = AddToggleButton(row, "settings_music", "music", ChangeMusic);
            (_, ambienceOff) = AddToggleButton(row, "settings_ambience", "leaf", ChangeAmbience);
            (buttonPushNotification, pushNotificationsOff) = AddToggleButton(row, "settings_notifications", "bell_white", ChangePushNotifications);
        });
        panel.AddFramedRow(row =>
        {
            row.AddText(GetStartUpText("settings_language")).Object.SetSize(grow: 1);
            localizationPreviousButton = row.AddIconButton(ButtonStyle.Navigation, "left", ChangeToPreviousLanguage, Theme.MinTouchSize);
            row.AddText(GetStartUpText("language_name"), Theme.CardName with { FontSize = 18 }).Object.SetSize(150);
            localizationNextButton = row.AddIconButton(ButtonStyle.Navigation, "right", ChangeToNextLanguage, Theme.MinTouchSize);
        });
        panel.AddFramedRow(row =>
        {
            row.AddColumn(ids =>
            {
                userIdText = ids.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 10, Wraps = false });
                ids.Add<FirebaseUserIdView>(view => view.userIdText = ids.AddEmptyText(Theme.Note with { MinFontSize = 9, Wraps = false }));
            }, spacing: 2).SetSize(grow: 1);
            var copy = row.AddChild("copy").SetSize(Theme.MinTouchSize, Theme.MinTouchSize).Add<CopyPlayerId>(copy => copy.playerId = userIdText);
            copy.Object.AddCopyButton(copy.CopyToClipboard, Theme.MinTouchSize).FillParent();
        });
        var support = Object.Add<UserSupport>();
        panel.AddRow(row =>
        {
            googlePlayButton = row.AddActionButton(ButtonStyle.Accent, GetStartUpText("settings_link"),
                () => StartLinkAccounts(SignOnController.SignOnType.GOOGLE_PLAY)).Object;
            row.AddActionButton(ButtonStyle.Navigation, GetStartUpText("support"), support.GoToEmailSupport);
            row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("settings_privacy"), OpenPrivacy);
        });
        panel.AddRow(row =>
        {
            row.AddLinkButton(GetStartUpText("terms"), ShowTerms);
            row.AddLinkButton(GetStartUpText("privacy_policy"), ShowPrivacy);
        });
    }

    /// <summary>Creates a button that switches an option on and off. The second returned object is visible while the option is off.</summary>
    static (Button Button, SceneObject Off) AddToggleButton(SceneObject row, string text, string icon, Action action)
    {
        SceneObject offIcon = null!;
        var button = row.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, action, text, face =>
        {
            AddDisc(face, Theme.ActiveDisc, icon);
            offIcon = AddDisc(face, Theme.DisabledDisc, icon);
            var mark = offIcon.AddChild("mark").PinAt(Anchor.BottomRight, size: new(26), offset: new(6, -2));
            mark.AddBackground(Theme.Badge);
            mark.AddIcon("cross").PinAt(Anchor.Centre, size: new(12));
            face.AddText(GetStartUpText(text), Theme.CardName with { Wraps = false }).PinAt(Anchor.Bottom, size: new(116, 24), offset: new(0, 9));
        }).AddClickSound();
        button.Object.SetSize(height: ToggleButtonHeight, grow: 1);
        return (button, offIcon);

        static SceneObject AddDisc(SceneObject face, BoxStyle style, string icon)
        {
            var disc = face.AddChild("disc").PinAt(Anchor.Top, size: new(IconDiscSize), offset: new(0, -Theme.SpacingS));
            disc.AddBackground(style);
            disc.AddIcon(icon).PinAt(Anchor.Centre, size: new Vector2(IconDiscSize * 0.55f));
            return disc;
        }
    }
}
