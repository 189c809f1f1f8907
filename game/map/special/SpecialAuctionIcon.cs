namespace Vantor;

/// <summary>Button in the city that opens the popup of a special auction.</summary>
public class SpecialAuctionIcon : Component
{
    public Image iconImage = null!;

    public SettingsAuctionData? auctionData { get; private set; }

    public void Init(SettingsAuctionData auction) => auctionData = auction;

    public void OpenInfo()
    {
        // the popup is created anew when the language changes
        if (auctionData is null || World.Scenes.Find<SpecialAuctionPopup>() is not { } popup)
            return;
        popup.Init(auctionData);
        Send(new TriggerOpenPopup(MapPages.SpecialAuction));
    }

    /// <summary>Replaces the icon with a picture from the web.</summary>
    public async Task ConfigureIconVisual(string imageAddress)
    {
        if (imageAddress.Length == 0)
            return;
        try
        {
            iconImage.Picture = await WebPictureLoader.Load(imageAddress);
        }
        catch (Exception failure)
        {
            VtrLogger.LogException($"Failed to preload image '{imageAddress}' for special auction icon '{auctionData?.id}'", failure);
        }
    }

    public void EndSpecialAuction() => Object.Destroy();
}
