namespace Vantor;

/// <summary>
/// Marks the map pin of the current search with the scout's scooter and the remaining time. If the search has just begun, the scooter is just arriving.
/// </summary>
public sealed class ScoutMapMarker : Component
{
    const float ScooterScale = 2.7f, DriveDistance = 7, DriveSeconds = 1.4f;

    /// <summary>If a search began longer ago than this, the scooter is already at the pin.</summary>
    const float MaxSecondsSinceStart = 12;

    static readonly Vector3 parkingPosition = new(9.4f, 0, -2.4f);

    SceneObject scooter = null!, label = null!;
    TimerUI timer = null!;

    /// <summary>0 when the scooter begins to roll to its place, 1 when it has arrived.</summary>
    float driveProgress = 1;

    /// <summary>Shows the scout's scooter at a map pin while the scout is searching there, otherwise hides the scooter.</summary>
    public static void UpdateMarker(SceneObject pin, bool isSearchRunning, MapSignLabels labels)
    {
        var marker = pin.Get<ScoutMapMarker>();
        if (!isSearchRunning)
        {
            marker?.SetMarkerVisible(false);
            return;
        }

        marker ??= pin.Add<ScoutMapMarker>(newMarker => newMarker.BuildMarker(labels));
        marker.SetMarkerVisible(true);
    }

    /// <summary>Builds the scooter, and above it a label with the scout's portrait and the remaining time of the search.</summary>
    void BuildMarker(MapSignLabels labels)
    {
        // turned round, because it drives to the left
        scooter = new SceneObject("scooter", Object) { LocalPosition = parkingPosition, LocalScale = new(ScooterScale), LocalEulerAngles = new(0, 180, 0) };
        scooter.Add<ModelView>(static view => view.ModelName = "scout_scooter");

        var pointAboveScooter = new SceneObject("above", scooter) { LocalPosition = new(0, 1.3f, 0) };
        label = labels.AddLabel(pointAboveScooter, objectToScaleWith: scooter, minScale: 0.45f, maxScale: 0.7f);
        AddRemainingTime(label);
    }

    void AddRemainingTime(SceneObject parent)
    {
        const float portraitSize = 40, timerWidth = 120;
        var background = parent.AddChild("time left").PinAt(Anchor.Bottom, size: new(172, 44));
        background.AddBackground(Theme.Pill);
        background.AddPicture(Icons.GetModelPicture("scout_dora"), portraitSize).PinAt(Anchor.Left, size: new(portraitSize), offset: new(4, 0));
        timer = background.AddTimer(timerWidth, isOnDarkBackground: true);
        timer.PinAt(Anchor.Right, size: new(timerWidth, 34), offset: new(-6, 0));
    }

    void SetMarkerVisible(bool isShown)
    {
        scooter.SetActive(isShown);
        label.SetActive(isShown);
        if (isShown)
            ShowCurrentSearch();
    }

    /// <summary>Starts the countdown to the end of the search, and places the scooter. Does nothing if the marker already shows this search.</summary>
    void ShowCurrentSearch()
    {
        var scout = GameData.Get<RuntimeScoutScriptable>();
        var isAlreadyShown = timer.GetEndDateTime() == scout.SearchEndTime;
        if (isAlreadyShown)
            return;

        scout.StartSearchTimer(timer);

        // at the start of a search, the scooter rolls the last metres to its place; later it is already there
        driveProgress = HasSearchJustBegun(scout) ? 0 : 1;
        PlaceScooter();
    }

    /// <summary>Returns whether the search has begun a few seconds ago.</summary>
    static bool HasSearchJustBegun(RuntimeScoutScriptable scout)
    {
        var secondsLeft = (scout.SearchEndTime - GameTimeController.GetServerCurrentTime())?.TotalSeconds;
        var secondsOfWholeSearch = (scout.currentScoutItems.scoutData?.durationMinutes ?? 0) * 60;
        return secondsLeft > secondsOfWholeSearch - MaxSecondsSinceStart;
    }

    protected override void OnStep()
    {
        // the scooter waits while a popup covers the map, so that the player sees it drive
        if (driveProgress >= 1 || GameData.Pages.HasPopupOpen)
            return;

        driveProgress = MathF.Min(1, driveProgress + World.Time.DeltaSeconds / DriveSeconds);
        PlaceScooter();
    }

    /// <summary>Places the scooter on its way to the pin. It hops over the ground while it drives.</summary>
    void PlaceScooter()
    {
        var remainingFraction = 1 - Ease.QuadOut.GetProgress(driveProgress);
        var isDriving = driveProgress < 1;
        var height = isDriving ? 0.16f * MathF.Abs(MathF.Sin(remainingFraction * 9)) : 0;
        scooter.LocalPosition = parkingPosition + new Vector3(DriveDistance * remainingFraction, height, 0);
    }
}
