namespace Vantor;

/// <summary>Leads from the city to what there is to know of a special auction.</summary>
public class SpecialAuctionIcon : Component
{
    public Image iconImage = null!;

    public SettingsAuctionData? auctionData { get; private set; }

    public void Init(SettingsAuctionData auction) => auctionData = auction;

    public void OpenInfo()
    {
        // another language has brought another popup
        if (auctionData is null || World.Scenes.Find<SpecialAuctionPopup>() is not { } popup)
            return;
        popup.Init(auctionData);
        Send(new TriggerOpenPopup(MapPages.SpecialAuction));
    }

    /// <summary>Shows a picture from the web in place of its own.</summary>
    public async Task ConfigureIconVisual(string imageAddress)
    {
        if (imageAddress.Length == 0)
            return;
        try
        {
            iconImage.Picture = await WebPictures.Load(imageAddress);
        }
        catch (Exception failure)
        {
            VtrLogger.LogException($"Failed to preload image '{imageAddress}' for special auction icon '{auctionData?.id}'", failure);
        }
    }

    public void EndSpecialAuction() => Object.Destroy();
}
