namespace Vantor.UI;

/// <summary>A popup that asks the player before a large download.</summary>
public class DownloadFilesPermissionPopup : Component
{
    const string LOCALIZE_PERMISSION_DOWNLOAD_FILES = "permission_download_files";

    public AddressableScriptableReference<RuntimeDownloadFilesScriptable> downloadFilesScriptable = new();
    public UIPage popup = null!;
    public Text text = null!;
    public ButtonUI acceptButton = null!;
    public ButtonUI dontAcceptButton = null!;
    public bool isChoiced;
    public Action<bool>? permissionCallback;

    protected override void OnCreated()
    {
        popup.onEnterPage.Add(ShowDownloadSize);
        acceptButton.SetAction(() => AnswerOnce(true));
        dontAcceptButton.SetAction(() => AnswerOnce(false));
    }

    /// <summary>Sets the callback that is called once with the answer of the player: true to allow the download.</summary>
    public void Fill(Action<bool> permissionCallback)
    {
        this.permissionCallback = permissionCallback;
        isChoiced = false;
    }

    public void EnablePopup(bool enable)
    {
        if (enable)
            popup.DoPageOpen();
        else
            popup.DoPageClose();
    }

    void ShowDownloadSize() => text.Localize(new(TextTables.Common, LOCALIZE_PERMISSION_DOWNLOAD_FILES),
        DownloadFilesView.ConvertBytesToMb(downloadFilesScriptable.Value.Data.totalDownloadSize));

    /// <summary>Passes the player's answer on. Ignores further taps while the popup closes.</summary>
    void AnswerOnce(bool accepts)
    {
        if (isChoiced)
            return;

        isChoiced = true;
        permissionCallback?.Invoke(accepts);
    }
}
