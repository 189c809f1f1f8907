using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>Creates the error messages that interrupt the game.</summary>
static class ErrorScreenFactory
{
    /// <summary>The height of the technical error message, which is enough for five lines.</summary>
    const float ErrorTextHeight = 92;

    public static void AddErrorScreens(SceneObject layer)
    {
        layer.AddScreen<UINetworkError>(static error => error.BuildErrorPopup("disconnected", "cloud_off", panel =>
        {
            panel.AddRow(row =>
            {
                var cause = row.AddSunkenPanel(well =>
                {
                    error.txtError = well.AddEmptyText(Theme.Code with { VerticalAlign = TextVerticalAlign.Top });
                    error.txtError.Object.SetSize(height: ErrorTextHeight);
                });
                cause.SetSize(grow: 1);
                row.AddCopyButton(error.CopyToClipboard);
            }).AlignChildren(Anchor.TopLeft);
            error.AddAnswerButtons(panel, "start_again");
            error.AddNewTownButton(panel);
        }, text =>
        {
            error.causeText = text;
            error.titleText = error.Object.Find("title")!.Get<Text>();
            error.emblem = error.Object.Find("emblem")!.GetInBranch<Image>(withInactive: true);
        }));
        layer.AddScreen<OlderBackupLoadedPopup>(static notice => notice.popupTransition = notice.Object.AddDialog(GetStartUpText("older_copy_title"), panel =>
        {
            panel.AddIconMessage("history", GetStartUpText("older_copy_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), notice.Close, name: "older copy")
                .PressOnEnterKey().PressOnBackKey();
        }));
        layer.AddScreen<UINoInternetError>(static error => error.BuildErrorPopup("no_internet", "wifi_warning",
            panel => error.AddAnswerButtons(panel, "try_again")));
        layer.AddScreen<UIServerMaintenanceError>(static error => error.BuildErrorPopup("maintenance", "tools",
            panel => error.AddAnswerButtons(panel, "try_again"),
            text => error.textMessage = text));
        layer.AddScreen<UIServerVersionLockError>(static error => error.popup = error.Object.AddDialog(GetStartUpText("version_title"), panel =>
        {
            panel.AddIconMessage("update", GetStartUpText("version_text"));
            panel.AddActionButton(ButtonStyle.Primary, GetStartUpText("version_button"), error.GoToStore).PressOnEnterKey();
        }));
        layer.AddScreen<UISignInError>(static error =>
        {
            error.userSupport = error.Object.Add<UserSupport>();
            error.popup = error.Object.AddDialog(GetStartUpText("sign_in_error_title"), panel =>
            {
                panel.AddEmblem(Icons.Get("person_warning"));
                error.signInError = panel.AddColumn(column =>
                {
                    column.AddPopupMessage(GetStartUpText("sign_in_error_text"));
                    column.AddRow(row =>
                    {
                        row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("sign_out"), error.SignOutAndReset);
                        row.AddActionButton(ButtonStyle.Primary, GetStartUpText("try_again"), error.ClosePopupAndRetriggerLogin).PressOnEnterKey();
                    });
                    column.AddLinkButton(GetStartUpText("support"), error.GoToEmailSupport);
                }, Theme.SpacingM, name: "sign-in failed");
                error.linkAccountsError = panel.AddColumn(column =>
                {
                    column.AddPopupMessage(GetStartUpText("link_error_text"));
                    column.AddRow(row =>
                    {
                        row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Common, "generic_ok"), error.ClosePopup).PressOnBackKey();
                        row.AddActionButton(ButtonStyle.Primary, GetStartUpText("try_again"),
                            error.ClosePopupAndRetriggerLogin, name: "link again").PressOnEnterKey();
                    });
                }, Theme.SpacingM, name: "linking failed");
                error.unknownPlayerError = panel.AddColumn(column =>
                {
                    column.AddPopupMessage(GetStartUpText("unknown_player_text"));
                    column.AddRow(row =>
                    {
                        row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("begin_anew"), error.StartNewGame);
                        row.AddActionButton(ButtonStyle.Primary, GetStartUpText("try_again"),
                            error.ClosePopupAndRetriggerLogin, name: "search again").PressOnEnterKey();
                    });
                    column.AddLinkButton(GetStartUpText("support"), error.GoToEmailSupport);
                }, Theme.SpacingM, name: "player unknown");
            });
        });
    }

    static void BuildErrorPopup(this UINetworkError error, string key, string icon, Action<SceneObject> buildContent, Action<Text>? onMessageCreated = null)
    {
        error.userSupport = error.Object.Add<UserSupport>();
        error.popup = error.Object.AddDialog(GetStartUpText(key + "_title"), panel =>
        {
            var text = panel.AddIconMessage(icon, GetStartUpText(key + "_text"));
            onMessageCreated?.Invoke(text);
            buildContent(panel);
        });
    }

    /// <summary>Adds the button for a new town, and the question that it opens over the error message.</summary>
    static void AddNewTownButton(this UINetworkError error, SceneObject panel)
    {
        BaseTransition question = null!;
        question = error.Object.AddChild("new town question").FillParent().AddDialog(GetStartUpText("new_town_title"), content =>
        {
            content.AddIconMessage("home", GetStartUpText("new_town_text"));
            content.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("begin_anew"), () =>
                {
                    Close();
                    error.StartNewTown();
                }, name: "yes");
                row.AddActionButton(ButtonStyle.Primary, GetStartUpText("new_town_no"), Close, name: "no").PressOnEnterKey();
            });
        }, close: Close);
        error.newTownButton = panel.AddLinkButton(GetStartUpText("begin_anew"), () => question.DoTween(true));

        void Close() => question.DoTween(false);
    }

    static void AddAnswerButtons(this UINetworkError error, SceneObject panel, string retryTextKey) => panel.AddRow(row =>
    {
        row.AddActionButton(ButtonStyle.Secondary, GetStartUpText("support"), error.GoToEmailSupport);
        row.AddActionButton(ButtonStyle.Primary, GetStartUpText(retryTextKey), error.DoGameReset, name: "again").PressOnEnterKey();
    });
}
