namespace Vantor;

/// <summary>A popup that shows the card of one item.</summary>
public class PopupItemCardView : Component
{
    public UIItemCard uiItemCard = null!;
    public UIPage page = null!;

    public bool IsEnabled => page.IsPageEnabled();

    public void Fill(RuntimeItemData item) => uiItemCard.Fill(item).Forget();

    public void OpenPopup() => page.SetPageEnableStatus(true);

    /// <summary>Closes the popup in the next frame, after the click that closes it was handled.</summary>
    public void ClosePopup() => CloseInNextFrame().Forget();

    async Task CloseInNextFrame()
    {
        await HelperCore.WaitAtLeastOneFrame();
        page.SetPageEnableStatus(false);
    }
}
