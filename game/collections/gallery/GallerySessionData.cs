namespace Vantor.RuntimeData;

/// <summary>What the player did during one stay in the gallery.</summary>
public class GallerySessionData
{
    public delegate void GallerySessionEvent(GallerySessionData session);

    /// <summary>The gallery in which the stay began.</summary>
    public GalleryType startGalleryTypeFrom { get; set; }

    /// <summary>Less those taken back.</summary>
    public int likesGivenCount { get; set; }
    public int numberGalleriesVisited { get; set; }

    /// <summary>Items in the player's own gallery at the end.</summary>
    public int itemsPlaced { get; set; }
    public bool clickedEditPin { get; set; }

    /// <summary>Each once, in the order of the first visit.</summary>
    public List<int> visitedRooms { get; } = [];

    /// <summary>How often the net worth was shown.</summary>
    public int networthViewed { get; set; }
    public DateTime? startGallerySessionDate;
    public DateTime? finishedGallerySessionDate;

    public GallerySessionEvent? OnGallerySessionStart;
    public GallerySessionEvent? OnGallerySessionFinished;

    public bool sessionHasStarted => startGallerySessionDate is not null;
    public bool sessionHasFinished => finishedGallerySessionDate is not null;
}
