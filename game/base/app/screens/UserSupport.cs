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
    const float SecondsBeforeMail = 0.25f;

    public static string SupportEmail => GameLinks.Current.supportEmail;

    public static UserInformation GenerateUserInfo() => new(
        SaveGameController.UserID, FirebaseController.User?.UserId, Constants.VERSION,
        RuntimeInformation.OSDescription, $"{RuntimeInformation.OSArchitecture}, {Environment.ProcessorCount} cores");

    public void GoToEmailSupport() => GoToEmailSupport("");

    public void GoToEmailSupport(string extraMessage)
    {
        if (SupportEmail.Length == 0)
        {
            ShowHelp();
            return;
        }

        var address = CreateMailLink(GenerateUserInfo(), extraMessage);
        CallLater(SecondsBeforeMail, () => GameLinks.Open(address));
    }

    /// <summary>Shows a help text that names the file in which the game logs its errors.</summary>
    public static void ShowHelp() => World.Current.Scenes.Find<DocumentPopup>()?.Show("support", "support_paper", DataFolder.GetFilePath("crashes.txt"));

    public static string CreateMailLink(UserInformation user, string extraMessage)
    {
        var body = string.Format(EmailBodyTemplate, user.UserId, user.FirebaseUserId, user.Version, user.OSInfo, user.DeviceModel, extraMessage);
        // replaces the plus signs that UrlEncode writes instead of spaces, because mail programs would show them as plus signs
        return string.Format(UrlFormat, SupportEmail, WebUtility.UrlEncode(SupportSubject), WebUtility.UrlEncode(body)).Replace("+", "%20");
    }

    public void CopyUserId() => World.Clipboard = SaveGameController.UserID;

    public readonly record struct UserInformation(string UserId, string? FirebaseUserId, string Version, string OSInfo, string DeviceModel);
}
