using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

public partial class PopupSettings
{
    const float ToggleButtonHeight = 112, IconDiscSize = 58;

    public static PopupSettings Build(SceneObject layer) => layer.AddScreen<PopupSettings>(static popup =>
    {
        var dialog = popup.Object.AddDialog(GetStartUpText("settings_title"), popup.Fill, width: 680, close: popup.ClosePopup);
        var page = dialog.ConvertToPage(PageName);
        page.onEnterPage.Add(popup.UpdateScreen);
    });

    void Fill(SceneObject panel)
    {
        panel.AddRow(AddToggleButtons);
        panel.AddFramedRow(AddLanguageButtons);
        panel.AddFramedRow(AddIds);
        panel.AddRow(AddAccountButtons);
        panel.AddRow(AddLinks);
    }

    void AddToggleButtons(SceneObject row)
    {
        (_, soundOff) = AddToggleButton(row, "settings_sound", "speaker", ChangeSound);
        (_, musicOff) = AddToggleButton(row, "settings_music", "music", ChangeMusic);
        (_, ambienceOff) = AddToggleButton(row, "settings_ambience", "leaf", ChangeAmbience);
        (buttonPushNotification, pushNotificationsOff) = AddToggleButton(row, "settings_notifications", "bell_white", ChangePushNotifications);
    }

    /// <summary>Adds the name of the current language between the buttons for the previous and the next one.</summary>
    void AddLanguageButtons(SceneObject row)
    {
        row.AddText(GetStartUpText("settings_language")).Object.SetSize(grow: 1);
        localizationPreviousButton = row.AddIconButton(ButtonStyle.Navigation, "left", ChangeToPreviousLanguage, Theme.MinTouchSize);
        row.AddText(GetStartUpText("language_name"), Theme.CardName with { FontSize = 18 }).Object.SetSize(150);
        localizationNextButton = row.AddIconButton(ButtonStyle.Navigation, "right", ChangeToNextLanguage, Theme.MinTouchSize);
        KeepColourWhileDisabled(localizationPreviousButton);
        KeepColourWhileDisabled(localizationNextButton);
    }

    /// <summary>Keeps a button from turning grey, because it is disabled only for a moment after each tap.</summary>
    static void KeepColourWhileDisabled(Button button)
    {
        var showState = button.StateChanged!;
        button.StateChanged = state => showState(state == ControlState.Disabled ? ControlState.Normal : state);
    }

    /// <summary>Adds the player's ID, the ID with which the player is signed in, and a button that copies the first one.</summary>
    void AddIds(SceneObject row)
    {
        row.AddColumn(column =>
        {
            userIdText = column.AddEmptyText(Theme.Body with { FontSize = 16, MinFontSize = 10, Wraps = false });
            var signInIdText = column.AddEmptyText(Theme.Note with { MinFontSize = 9, Wraps = false });
            column.Add<FirebaseUserIdView>(view => view.userIdText = signInIdText);
        }, spacing: 2).SetSize(grow: 1);

        var buttonArea = row.AddChild("copy").SetSize(Theme.MinTouchSize, Theme.MinTouchSize);
        var copyAction = buttonArea.Add<CopyPlayerId>(copy => copy.playerId = userIdText);
        buttonArea.AddCopyButton(copyAction.CopyToClipboard, Theme.MinTouchSize).FillParent();
    }

    void AddAccountButtons(SceneObject row)
    {
        var support = Object.Add<UserSupport>();
        googlePlayButton = row.AddActionButton(ButtonStyle.Accent, GetStartUpText("settings_link"), LinkAccount).Object;
        row.AddActionButton(ButtonStyle.Navigation, GetStartUpText("support"), support.GoToEmailSupport);
        row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("settings_privacy"), OpenPrivacy);
    }

    void AddLinks(SceneObject row)
    {
        row.AddLinkButton(GetStartUpText("terms"), ShowTerms);
        row.AddLinkButton(GetStartUpText("privacy_policy"), ShowPrivacy);
    }

    /// <summary>Connects a guest's game with an account of the games service.</summary>
    void LinkAccount() => StartLinkAccounts(SignOnController.SignOnType.GOOGLE_PLAY);

    /// <summary>Creates a button that switches an option on and off. The second returned object is visible while the option is off.</summary>
    static (Button Button, SceneObject OffDisc) AddToggleButton(SceneObject row, string textKey, string icon, Action toggleOption)
    {
        // the function that builds the button's content sets this object
        SceneObject offDisc = null!;
        var button = row.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, toggleOption, name: textKey, face =>
        {
            offDisc = AddToggleIcon(face, icon);
            var text = face.AddText(GetStartUpText(textKey), Theme.CardName with { Wraps = false });
            text.PinAt(Anchor.Bottom, size: new(116, 24), offset: new(0, 9));
        }).AddClickSound();
        button.Object.SetSize(height: ToggleButtonHeight, grow: 1);
        return (button, offDisc);
    }

    /// <summary>Adds the icon on a coloured disc, and above it the same icon on a grey disc with a cross. Returns the grey disc.</summary>
    static SceneObject AddToggleIcon(SceneObject face, string icon)
    {
        AddIconDisc(face, Theme.ActiveDisc, icon);
        var offDisc = AddIconDisc(face, Theme.DisabledDisc, icon);
        AddSmallCross(offDisc);
        return offDisc;
    }

    static SceneObject AddIconDisc(SceneObject face, BoxStyle style, string icon)
    {
        var disc = face.AddChild("disc").PinAt(Anchor.Top, size: new(IconDiscSize), offset: new(0, -Theme.SpacingS));
        disc.AddBackground(style);
        disc.AddIcon(icon).PinAt(Anchor.Centre, size: new Vector2(IconDiscSize * 0.55f));
        return disc;
    }

    /// <summary>Adds a badge with a cross to the lower right edge of a disc.</summary>
    static void AddSmallCross(SceneObject disc)
    {
        var badge = disc.AddChild("mark").PinAt(Anchor.BottomRight, size: new(26), offset: new(6, -2));
        badge.AddBackground(Theme.Badge);
        badge.AddIcon("cross").PinAt(Anchor.Centre, size: new(12));
    }
}
