namespace Vantor;

/// <summary>
/// Marks the map pin of the current search with the scout's scooter and the remaining time. If the search has just begun, the scooter drives to the pin.
/// </summary>
public sealed class ScoutMapMarker : Component
{
    const float ScooterScale = 2.7f, DriveDistance = 46, DriveSeconds = 3.4f;

    /// <summary>If a search began longer ago than this, the scooter is already at the pin.</summary>
    const float MaxSecondsSinceStart = 12;

    static readonly Vector3 parkingPosition = new(7.8f, 0, -0.6f);

    SceneObject scooter = null!, label = null!;
    TimerUI timer = null!;

    /// <summary>0 when the scooter begins to drive to the pin, 1 when it has arrived.</summary>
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

    void BuildMarker(MapSignLabels labels)
    {
        scooter = new SceneObject("scooter", Object) { LocalPosition = parkingPosition, LocalScale = new(ScooterScale), LocalEulerAngles = new(0, 180, 0) };
        scooter.Add<ModelView>(static view => view.ModelName = "scout_scooter");

        var labelPoint = new SceneObject("above", scooter) { LocalPosition = new(0, 1.3f, 0) };
        label = labels.AddLabel(labelPoint, scooter, minScale: 0.45f, maxScale: 0.7f);
        var tag = label.AddChild("time left").PinAt(Anchor.Bottom, size: new(172, 44));
        tag.AddBackground(Theme.Pill);
        tag.AddPicture(Icons.GetPortrait("scout_dora"), 40).PinAt(Anchor.Left, size: new(40), offset: new(4, 0));
        timer = tag.AddTimer(width: 120, isOnDarkBackground: true);
        timer.PinAt(Anchor.Right, size: new(120, 34), offset: new(-6, 0));
    }

    void SetMarkerVisible(bool isShown)
    {
        scooter.SetActive(isShown);
        label.SetActive(isShown);
        if (!isShown)
            return;

        var scout = GameData.Get<RuntimeScoutScriptable>();
        var searchEnd = scout.Data.dropRateBuff.endDateTime;
        var isSameSearch = timer.GetEndDateTime() == searchEnd;
        if (isSameSearch)
            return;

        timer.SetTimer(searchEnd, static () => Send(new OnUpdateScout()));

        // lets the scooter drive to the pin if the search has begun a few seconds ago; otherwise the scooter is already there
        var secondsLeft = (searchEnd - GameTimeController.GetServerCurrentTime())?.TotalSeconds;
        var searchSeconds = (scout.currentScoutItems.scoutData?.durationMinutes ?? 0) * 60;
        var hasJustBegun = secondsLeft > searchSeconds - MaxSecondsSinceStart;
        driveProgress = hasJustBegun ? 0 : 1;
        PlaceScooter();
    }

    protected override void OnStep()
    {
        if (driveProgress >= 1)
            return;

        driveProgress = MathF.Min(1, driveProgress + World.Time.DeltaSeconds / DriveSeconds);
        PlaceScooter();
    }

    /// <summary>Places the scooter on its way to the pin. It hops over the ground while it drives.</summary>
    void PlaceScooter()
    {
        var remainingFraction = 1 - Ease.QuadOut.GetProgress(driveProgress);
        var isDriving = driveProgress < 1;
        var height = isDriving ? 0.16f * MathF.Abs(MathF.Sin(remainingFraction * 40)) : 0;
        scooter.LocalPosition = parkingPosition + new Vector3(DriveDistance * remainingFraction, height, 0);
    }
}
