namespace Vantor;

/// <summary>
/// Marks the map pin of the current search with the scout's scooter and the remaining time. If the search has just begun, the scooter drives to the pin.
/// </summary>
public sealed class ScoutMapMarker : Component
{
    const float ScooterScale = 2.7f, DriveDistance = 46, DriveSeconds = 3.4f, MaxSecondsSinceStart = 12;

    static readonly Vector3 parkingPosition = new(7.8f, 0, -0.6f);

    SceneObject scooter = null!, label = null!;
    TimerUI timer = null!;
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
        label = labels.AddLabel(new SceneObject("above", scooter) { LocalPosition = new(0, 1.3f, 0) }, scooter, 0.45f, 0.7f);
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
        var end = GameData.Get<RuntimeScoutScriptable>().Data.dropRateBuff.endDateTime;
        if (!isShown || timer.GetEndDateTime() == end)
            return;

        timer.SetTimer(end, static () => Send(new OnUpdateScout()));
        var minutes = GameData.Get<RuntimeScoutScriptable>().currentScoutItems.scoutData?.durationMinutes ?? 0;

        // lets the scooter drive to the pin if the search has begun a few seconds ago; otherwise the scooter is already there
        driveProgress = (end - GameTimeController.GetServerCurrentTime())?.TotalSeconds > minutes * 60 - MaxSecondsSinceStart ? 0 : 1;
        PlaceScooter();
    }

    protected override void OnStep()
    {
        if (driveProgress >= 1)
            return;
        driveProgress = MathF.Min(1, driveProgress + World.Time.DeltaSeconds / DriveSeconds);
        PlaceScooter();
    }

    void PlaceScooter()
    {
        var remainingFraction = 1 - Ease.QuadOut.GetProgress(driveProgress);
        var height = driveProgress < 1 ? 0.16f * MathF.Abs(MathF.Sin(remainingFraction * 40)) : 0;
        scooter.LocalPosition = parkingPosition + new Vector3(DriveDistance * remainingFraction, height, 0);
    }
}
