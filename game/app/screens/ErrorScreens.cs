using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>Creates the error messages that interrupt the game.</summary>
static class ErrorScreens
{
    /// <summary>The height of the technical error message, which is enough for five lines.</summary>
    const float CauseHeight = 92;

    public static void Build(SceneObject layer)
    {
        layer.Screen<UINetworkError>(static error => error.Fill("disconnected", "cloud_off", panel =>
        {
            panel.Row(row =>
            {
                var cause = row.SunkenPanel(well =>
                {
                    error.txtError = well.Text("", Theme.Code with { VerticalAlign = TextVerticalAlign.Top });
                    error.txtError.Object.SetSize(height: CauseHeight);
                });
                cause.SetSize(grow: 1);
                row.CopyButton(error.CopyToClipboard);
            }).Get<RowLayout>()!.StretchesChildren = false;
            error.Answers(panel, "start_again");
        }, text =>
        {
            error.causeText = text;
            error.titleText = error.Object.Find("title")!.Get<Text>();
            error.emblem = error.Object.Find("emblem")!.GetInBranch<Image>(withInactive: true);
        }));
        layer.Screen<UIOlderBackupMessage>(static notice => notice.popup = notice.Object.Dialog(StartUpText("older_copy_title"), panel =>
        {
            panel.Message("history", StartUpText("older_copy_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), notice.Close, name: "older copy").PressOnEnter().PressOnBackKey();
        }));
        layer.Screen<UINoInternetError>(static error => error.Fill("no_internet", "wifi_warning", panel => error.Answers(panel, "try_again")));
        layer.Screen<UIServerMaintenanceError>(static error => error.Fill("maintenance", "tools", panel => error.Answers(panel, "try_again"),
            text => error.textMessage = text));
        layer.Screen<UIServerVersionLockError>(static error => error.popup = error.Object.Dialog(StartUpText("version_title"), panel =>
        {
            panel.Message("update", StartUpText("version_text"));
            panel.ActionButton(ButtonStyle.Buy, StartUpText("version_button"), error.GoToStore).PressOnEnter();
        }));
        layer.Screen<UISignInError>(static error =>
        {
            error.userSupport = error.Object.Add<UserSupport>();
            error.popup = error.Object.Dialog(StartUpText("sign_in_error_title"), panel =>
            {
                panel.Emblem(Icons.Get("person_warning"));
                error.signInError = panel.Column(column =>
                {
                    column.Message(StartUpText("sign_in_error_text"));
                    column.Row(row =>
                    {
                        row.ActionButton(ButtonStyle.Secondary, StartUpText("sign_out"), error.SignOutAndReset);
                        row.ActionButton(ButtonStyle.Buy, StartUpText("try_again"), error.ClosePopupAndRetriggerLogin).PressOnEnter();
                    });
                    column.LinkButton(StartUpText("support"), error.GoToEmailSupport);
                }, Theme.SpacingM, name: "sign-in failed");
                error.linkAccountsError = panel.Column(column =>
                {
                    column.Message(StartUpText("link_error_text"));
                    column.Row(row =>
                    {
                        row.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Base, "generic_ok"), error.ClosePopup).PressOnBackKey();
                        row.ActionButton(ButtonStyle.Buy, StartUpText("try_again"), error.ClosePopupAndRetriggerLogin, name: "link again").PressOnEnter();
                    });
                }, Theme.SpacingM, name: "linking failed");
                error.unknownPlayerError = panel.Column(column =>
                {
                    column.Message(StartUpText("unknown_player_text"));
                    column.Row(row =>
                    {
                        row.ActionButton(ButtonStyle.Secondary, StartUpText("begin_anew"), error.StartNewGame);
                        row.ActionButton(ButtonStyle.Buy, StartUpText("try_again"), error.ClosePopupAndRetriggerLogin, name: "search again").PressOnEnter();
                    });
                    column.LinkButton(StartUpText("support"), error.GoToEmailSupport);
                }, Theme.SpacingM, name: "player unknown");
            });
        });
    }

    static void Fill(this UINetworkError error, string key, string icon, Action<SceneObject> buildContent, Action<Text>? onMessageCreated = null)
    {
        error.userSupport = error.Object.Add<UserSupport>();
        error.popup = error.Object.Dialog(StartUpText(key + "_title"), panel =>
        {
            var text = panel.Message(icon, StartUpText(key + "_text"));
            onMessageCreated?.Invoke(text);
            buildContent(panel);
        });
    }

    static void Answers(this UINetworkError error, SceneObject panel, string retryTextKey) => panel.Row(row =>
    {
        row.ActionButton(ButtonStyle.Secondary, StartUpText("support"), error.GoToEmailSupport);
        row.ActionButton(ButtonStyle.Buy, StartUpText(retryTextKey), error.DoGameReset, name: "again").PressOnEnter();
    });
}
