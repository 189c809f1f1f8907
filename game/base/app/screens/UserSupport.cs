using System.Net;
using System.Runtime.InteropServices;

namespace Vantor;

/// <summary>Opens a mail to the support team that already contains the player's IDs, the game's version and data about the computer.</summary>
public class UserSupport : Component
{
    const string UrlFormat = "mailto:{0}?subject={1}&body={2}";
    const string SupportSubject = "Support - Vantor 3";
    const string EmailBodyTemplate = "\n* describe your issue here *\n\n*\n\n-- Do Not Delete Below This Line! --\n\n*User Info*\n\n" +
        "-UserId: {0};\n-Firebase UserId: {1};\n-Version: {2};\n-OS: {3};\n-Device: {4};\n\n{5}\n";

    /// <summary>The time between the tap on the support button and the start of the mail program.</summary>
    const float DelaySeconds = 0.25f;

    public static string SupportEmail => GameLinks.Current.supportEmail;

    public static UserInformation GenerateUserInfo() => new(
        SaveGameController.UserID, FirebaseController.User?.UserId, Constants.VERSION,
        RuntimeInformation.OSDescription, $"{RuntimeInformation.OSArchitecture}, {Environment.ProcessorCount} cores");

    public void GoToEmailSupport() => GoToEmailSupport("");

    /// <summary>Opens a mail to the support team. If the game has no mail address, shows a help text instead.</summary>
    /// <param name="extraMessage">A text at the end of the mail, for example about an error.</param>
    public void GoToEmailSupport(string extraMessage)
    {
        if (SupportEmail.Length == 0)
        {
            ShowHelp();
            return;
        }

        var address = CreateMailLink(GenerateUserInfo(), extraMessage);
        CallLater(DelaySeconds, () => GameLinks.Open(address));
    }

    /// <summary>Shows a help text that names the file in which the game logs its errors.</summary>
    public static void ShowHelp() => World.Current.Scenes.Find<DocumentPopup>()?.Show("support", "support_paper", DataFolder.GetFilePath("crashes.txt"));

    public static string CreateMailLink(UserInformation user, string extraMessage)
    {
        var body = string.Format(EmailBodyTemplate, user.UserId, user.FirebaseUserId, user.Version, user.OSInfo, user.DeviceModel, extraMessage);
        var link = string.Format(UrlFormat, SupportEmail, WebUtility.UrlEncode(SupportSubject), WebUtility.UrlEncode(body));

        // replaces the plus signs that UrlEncode writes instead of spaces, because mail programs would show them as plus signs
        return link.Replace("+", "%20");
    }

    public void CopyUserId() => World.Clipboard = SaveGameController.UserID;

    public readonly record struct UserInformation(string UserId, string? FirebaseUserId, string Version, string OSInfo, string DeviceModel);
}
