namespace Vantor;

/// <summary>Shows the name and the icon of an auction's gameplay mode, such as a Dutch auction.</summary>
public class GenericPreAuctionHelper : Component
{
    public Text nameText = null!;
    public Image iconImage = null!;
    public Image? iconFrameImage;
    public Dictionary<GenericPreAuctionType, GameplaySprites> gameplaySprites = [];

    /// <summary>The gameplay mode that is shown.</summary>
    public GenericPreAuctionType preAuctionType { get; private set; } = GenericPreAuctionType.NONE;

    /// <summary>The pictures of the gameplay mode that is shown, or null if it has none.</summary>
    public GameplaySprites? selectedSprites { get; private set; }

    /// <summary>Shows the name and the icon of an auction's gameplay mode.</summary>
    public void Fill(GameplayPinData pin, SettingsAuctionData? auction)
    {
        preAuctionType = GetPreAuctionType(pin, auction);
        var modeName = preAuctionType.ToString().ToLowerInvariant();
        nameText.Content = StringTables.Get(TextTables.Auction, $"gameplay_type_{modeName}");

        var modePictures = gameplaySprites.GetValueOrDefault(preAuctionType);
        iconImage.Picture = modePictures?.icon;
        iconFrameImage?.Picture = modePictures?.frameIcon;
        selectedSprites = modePictures;
    }

    static GenericPreAuctionType GetPreAuctionType(GameplayPinData pin, SettingsAuctionData? auction)
    {
        if (auction?.sneakPeek == true)
            return GenericPreAuctionType.SNEAK_PEEK;
        if (pin.mapPinType == MapPinType.BARN_FIND)
            return GenericPreAuctionType.BARN_FIND;

        return auction?.gameplayType switch
        {
            GameplayType.GUESS_THE_PRICE => GenericPreAuctionType.GUESS_THE_PRICE,
            GameplayType.DUTCH => GenericPreAuctionType.DUTCH,
            GameplayType.BID_OR_PASS => GenericPreAuctionType.BID_OR_PASS,
            _ => GenericPreAuctionType.CLASSIC,
        };
    }

    /// <summary>The pictures of one gameplay mode.</summary>
    public sealed record GameplaySprites(Picture? icon, Picture? frameIcon, Picture? screenshot);
}

/// <summary>The gameplay modes that a map pin's panel can show.</summary>
[SerializedByName(-1)]
public enum GenericPreAuctionType
{
    NONE = -1,
    GUESS_THE_PRICE = 0,
    DUTCH = 1,
    BID_OR_PASS = 2,
    SNEAK_PEEK = 3,
    BARN_FIND = 4,
    CLASSIC = 5,
}
