using static Vantor.UI.StartUpScreenFactory;

namespace Vantor.UI;

/// <summary>Creates the error messages that interrupt the game.</summary>
static class ErrorScreenFactory
{
    /// <summary>The height of the technical error message, which is enough for five lines.</summary>
    const float ErrorTextHeight = 92;

    public static void AddErrorScreens(SceneObject layer)
    {
        layer.AddScreen<UINetworkError>(BuildDisconnectedError);
        layer.AddScreen<OlderBackupLoadedPopup>(BuildOlderBackupPopup);
        layer.AddScreen<UINoInternetError>(BuildNoInternetError);
        layer.AddScreen<UIServerMaintenanceError>(BuildMaintenanceError);
        layer.AddScreen<UIServerVersionLockError>(BuildOutdatedVersionError);
        layer.AddScreen<UISignInError>(BuildSignInError);
    }

    static void BuildDisconnectedError(UINetworkError error)
    {
        error.userSupport = error.Object.Add<UserSupport>();
        error.popup = error.Object.AddDialog(GetStartUpText("disconnected_title"), panel =>
        {
            // the title, the icon and the text are replaced if the cause of the error is known
            error.titleText = error.Object.Find("title")!.Get<Text>();
            error.emblem = panel.AddEmblem(Icons.Get("cloud_off"));
            error.causeText = panel.AddPopupMessage(GetStartUpText("disconnected_text"));

            AddTechnicalMessage(error, panel);
            AddAnswerButtons(error, panel, retryTextKey: "start_again");
            AddNewTownButton(error, panel);
        });
    }

    /// <summary>Adds the text with the technical error message, and a button that copies it.</summary>
    static void AddTechnicalMessage(UINetworkError error, SceneObject panel) => panel.AddRow(row =>
    {
        var textPanel = row.AddSunkenPanel(textArea =>
        {
            error.txtError = textArea.AddEmptyText(Theme.Code with { VerticalAlign = TextVerticalAlign.Top });
            error.txtError.Object.SetSize(height: ErrorTextHeight);
        });
        textPanel.SetSize(grow: 1);
        row.AddCopyButton(error.CopyToClipboard);
    }).AlignChildren(Anchor.TopLeft);

    /// <summary>Adds the button for a new town, and the question that it opens over the error message.</summary>
    static void AddNewTownButton(UINetworkError error, SceneObject panel)
    {
        var questionObject = error.Object.AddChild("new town question").FillParent();
        var title = GetStartUpText("new_town_title");
        error.newTownQuestion = questionObject.AddDialog(title, content => FillNewTownQuestion(error, content), close: error.CloseNewTownQuestion);
        error.newTownButton = panel.AddLinkButton(GetStartUpText("begin_anew"), error.OpenNewTownQuestion);
    }

    static void FillNewTownQuestion(UINetworkError error, SceneObject content)
    {
        content.AddIconMessage("home", GetStartUpText("new_town_text"));
        content.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("begin_anew"), error.StartNewTown, name: "yes");

            // the Enter key keeps the old town
            row.AddActionButton(ButtonStyle.Primary, GetStartUpText("new_town_no"), error.CloseNewTownQuestion, name: "no").PressOnEnterKey();
        });
    }

    /// <summary>Adds the buttons that contact the support and restart the game.</summary>
    static void AddAnswerButtons(UINetworkError error, SceneObject panel, string retryTextKey) => panel.AddRow(row =>
    {
        row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("support"), error.GoToEmailSupport);
        row.AddActionButton(ButtonStyle.Primary, GetStartUpText(retryTextKey), error.DoGameReset, name: "again").PressOnEnterKey();
    });

    static void BuildOlderBackupPopup(OlderBackupLoadedPopup popup) =>
        popup.popupTransition = popup.Object.AddDialog(GetStartUpText("older_copy_title"), panel =>
        {
            panel.AddIconMessage("history", GetStartUpText("older_copy_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), popup.Close, name: "older copy")
                .PressOnEnterKey().PressOnBackKey();
        });

    static void BuildNoInternetError(UINoInternetError error)
    {
        error.userSupport = error.Object.Add<UserSupport>();
        error.popup = error.Object.AddDialog(GetStartUpText("no_internet_title"), panel =>
        {
            panel.AddIconMessage("wifi_warning", GetStartUpText("no_internet_text"));
            AddAnswerButtons(error, panel, retryTextKey: "try_again");
        });
    }

    static void BuildMaintenanceError(UIServerMaintenanceError error)
    {
        error.userSupport = error.Object.Add<UserSupport>();
        error.popup = error.Object.AddDialog(GetStartUpText("maintenance_title"), panel =>
        {
            error.textMessage = panel.AddIconMessage("tools", GetStartUpText("maintenance_text"));
            AddAnswerButtons(error, panel, retryTextKey: "try_again");
        });
    }

    static void BuildOutdatedVersionError(UIServerVersionLockError error) =>
        error.popup = error.Object.AddDialog(GetStartUpText("version_title"), panel =>
        {
            panel.AddIconMessage("update", GetStartUpText("version_text"));
            panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("version_button"), error.GoToStore).PressOnEnterKey();
        });

    /// <summary>Builds the popup for three kinds of sign-in errors. Only the content for the current error is visible.</summary>
    static void BuildSignInError(UISignInError error)
    {
        error.userSupport = error.Object.Add<UserSupport>();
        error.popup = error.Object.AddDialog(GetStartUpText("sign_in_error_title"), panel =>
        {
            panel.AddEmblem(Icons.Get("person_warning"));
            error.signInError = panel.AddColumn(column => FillFailedSignIn(error, column), Theme.SpacingM, name: "sign-in failed");
            error.linkAccountsError = panel.AddColumn(column => FillFailedLink(error, column), Theme.SpacingM, name: "linking failed");
            error.unknownPlayerError = panel.AddColumn(column => FillUnknownPlayer(error, column), Theme.SpacingM, name: "player unknown");
        });
    }

    /// <summary>Fills the message for a failed sign-in. The player can try again, or restart the game with another sign-in method.</summary>
    static void FillFailedSignIn(UISignInError error, SceneObject column)
    {
        column.AddPopupMessage(GetStartUpText("sign_in_error_text"));
        column.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("sign_out"), error.SignOutAndReset);
            row.AddActionButton(ButtonStyle.Primary, GetStartUpText("try_again"), error.ClosePopupAndRetriggerLogin).PressOnEnterKey();
        });
        column.AddLinkButton(GetStartUpText("support"), error.GoToEmailSupport);
    }

    /// <summary>Fills the message for an account that couldn't be linked. The player can try again, or continue to play without it.</summary>
    static void FillFailedLink(UISignInError error, SceneObject column)
    {
        column.AddPopupMessage(GetStartUpText("link_error_text"));
        column.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Common, "generic_ok"), error.ClosePopup).PressOnBackKey();
            row.AddActionButton(ButtonStyle.Primary, GetStartUpText("try_again"), error.ClosePopupAndRetriggerLogin, name: "link again").PressOnEnterKey();
        });
    }

    /// <summary>Fills the message for a player whom the server doesn't know any more. The player can try again, or start a new game.</summary>
    static void FillUnknownPlayer(UISignInError error, SceneObject column)
    {
        column.AddPopupMessage(GetStartUpText("unknown_player_text"));
        column.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("begin_anew"), error.StartNewGame);
            row.AddActionButton(ButtonStyle.Primary, GetStartUpText("try_again"), error.ClosePopupAndRetriggerLogin, name: "search again").PressOnEnterKey();
        });
        column.AddLinkButton(GetStartUpText("support"), error.GoToEmailSupport);
    }
}
