namespace Vantor.RuntimeData;

/// <summary>What the player did during one visit to the galleries.</summary>
public class GallerySessionData
{
    public delegate void GallerySessionEvent(GallerySessionData session);

    /// <summary>The type of the gallery in which the visit began.</summary>
    public GalleryType startGalleryTypeFrom { get; set; }

    /// <summary>The number of likes that the player gave. Likes that the player took back aren't counted.</summary>
    public int likesGivenCount { get; set; }
    public int numberGalleriesVisited { get; set; }

    /// <summary>The number of items in the player's own gallery at the end of the visit.</summary>
    public int itemsPlaced { get; set; }
    public bool clickedEditPin { get; set; }

    /// <summary>The visited rooms, each listed once, in the order of the first visit.</summary>
    public List<int> visitedRooms { get; private set; } = [];

    /// <summary>How often the player looked at a gallery's net worth.</summary>
    public int networthViewed { get; set; }
    public DateTime? startGallerySessionDate;
    public DateTime? finishedGallerySessionDate;

    public event GallerySessionEvent? OnGallerySessionStart;
    public event GallerySessionEvent? OnGallerySessionFinished;

    public bool sessionHasStarted => startGallerySessionDate is not null;
    public bool sessionHasFinished => finishedGallerySessionDate is not null;

    public void StartGallerySession(GalleryType type)
    {
        startGalleryTypeFrom = type;
        startGallerySessionDate = GameTimeController.GetServerCurrentTime();
        OnGallerySessionStart?.Invoke(this);
    }

    public void FinishedGallerySession()
    {
        finishedGallerySessionDate = GameTimeController.GetServerCurrentTime();
        OnGallerySessionFinished?.Invoke(this);
    }

    public void SetClickedEditPin() => clickedEditPin = true;

    public void SetItemsPlaced(int count) => itemsPlaced = count;

    public void AddGalleriesVisited() => numberGalleriesVisited++;

    public void AddRoomVisited(int roomNumber)
    {
        if (!visitedRooms.Contains(roomNumber))
            visitedRooms.Add(roomNumber);
    }

    public void AddNetworthViewed() => networthViewed++;

    public void AddLike() => likesGivenCount++;

    public void RemoveLike() => likesGivenCount--;

    /// <summary>Returns the length of the visit in seconds, or null before it has ended.</summary>
    public double? TotalSecondsSpentOnGallery() => (finishedGallerySessionDate - startGallerySessionDate)?.TotalSeconds;

    /// <summary>Returns a copy that stays the same when this object is cleared.</summary>
    public virtual GallerySessionData Copy()
    {
        var copy = (GallerySessionData)MemberwiseClone();
        copy.visitedRooms = [.. visitedRooms];
        return copy;
    }

    /// <summary>Prepares this object for the next visit. Also removes all event handlers.</summary>
    public void Clear()
    {
        likesGivenCount = 0;
        numberGalleriesVisited = 0;
        itemsPlaced = 0;
        networthViewed = 0;
        clickedEditPin = false;
        visitedRooms.Clear();
        startGallerySessionDate = null;
        finishedGallerySessionDate = null;

        OnGallerySessionStart = null;
        OnGallerySessionFinished = null;
    }
}
