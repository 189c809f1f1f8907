namespace Vantor;

/// <summary>The names of an auction's pages.</summary>
public static class AuctionPageNames
{
    /// <summary>The scene name for which the auction's pages are registered. It is the same for all auction places.</summary>
    public const string AuctionSceneName = "auction";

    public const string
        CameraAnimation = "IN_AUCTION_CAMERA_ANIMATION",
        Transition = "IN_AUCTION_TRANSITION",
        Inspect = "IN_AUCTION_INSPECT",
        Auction = "IN_AUCTION",
        Results = "IN_AUCTION_RESULTS",
        ViewMode = "IN_AUCTION_VIEW_MODE",
        Haul = "IN_HAUL",
        HaulChoice = "IN_HAUL_CHOICE",
        NewItem = "IN_NEW_ITEM_COLLECTED";
}
