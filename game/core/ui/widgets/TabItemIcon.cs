namespace Vantor.UI;

/// <summary>A tab with the picture of an item.</summary>
public class TabItemIcon : Tab
{
    AddressableAsset<Picture>? icon;

    /// <summary>Loads and shows the picture of an item, or only its dark outline. Only the picture of the latest call is shown.</summary>
    public async Task LoadIcon(ItemData? itemData, bool hideItem)
    {
        if (itemData is null)
            return;

        icon?.Release();
        var newIcon = new AddressableAsset<Picture>(itemData.GetIconAddressableID());
        icon = newIcon;
        var picture = await newIcon.Load();

        var isLatestCall = newIcon == icon;
        if (isLatestCall)
            SetTabIcon(picture, colour: hideItem ? Colour.Black : Colour.White);
    }

    public override void ResetTab()
    {
        Release();
        base.ResetTab();
    }

    protected override void OnDestroyed() => Release();

    void Release()
    {
        icon?.Release();
        icon = null;
    }
}
