namespace Vantor;

/// <summary>A page that holds one card.</summary>
public class PopupItemCardView : Component
{
    public UIItemCard uiItemCard = null!;
    public UIPage page = null!;

    public bool IsEnabled => page.IsPageEnabled();

    public void Fill(RuntimeItemData item) => uiItemCard.Fill(item).Forget();

    public void OpenPopup() => page.SetPageEnableStatus(true);

    /// <summary>Closes it with the next frame, when the click that asked for it has been dealt with.</summary>
    public void ClosePopup()
    {
        Close().Forget();

        async Task Close()
        {
            await HelperCore.WaitAtLeastOneFrame();
            page.SetPageEnableStatus(false);
        }
    }
}
