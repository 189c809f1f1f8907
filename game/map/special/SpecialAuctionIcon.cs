namespace Vantor;

/// <summary>Button at the edge of the city's page that opens the popup about a special auction.</summary>
public class SpecialAuctionIcon : Component
{
    public Image iconImage = null!;

    public SettingsAuctionData? auctionData { get; private set; }

    public void Init(SettingsAuctionData auction) => auctionData = auction;

    public void OpenInfo()
    {
        // looks for the popup each time, because it is created again when the language changes
        var popup = World.Scenes.Find<SpecialAuctionPopup>();
        if (auctionData is null || popup is null)
            return;

        popup.Init(auctionData);
        Send(new TriggerOpenPopup(MapPageNames.SpecialAuction));
    }

    /// <summary>Loads a picture from the web and shows it as the icon.</summary>
    public async Task ConfigureIconVisual(string imageAddress)
    {
        if (imageAddress.Length == 0)
            return;

        try
        {
            iconImage.Picture = await WebPictureLoader.Load(imageAddress);
        }
        catch (Exception exception)
        {
            VtrLogger.LogException($"Failed to preload image '{imageAddress}' for special auction icon '{auctionData?.id}'", exception);
        }
    }

    public void EndSpecialAuction() => Object.Destroy();
}
