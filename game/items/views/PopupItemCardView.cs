using Engine;
using Oskel.UI;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>A page that holds one card.</summary>
public class PopupItemCardView : Component
{
    public UIItemCard uiItemCard = null!;
    public UIPage page = null!;

    public bool IsEnabled => page.IsPageEnabled();

    public void Fill(RuntimeItemData item) => uiItemCard.Fill(item).Forget();

    public void OpenPopup() => page.SetPageEnableStatus(true);

    public async void ClosePopup()
    {
        await HelperCore.WaitAtLeastOneFrame();
        page.SetPageEnableStatus(false);
    }
}
