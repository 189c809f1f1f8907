namespace Vantor;

/// <summary>
/// Marks the map pin of the current search with the scout's scooter and the remaining time. If the search has just begun, the scooter drives to the pin.
/// </summary>
public sealed class ScoutMapMarker : Component
{
    const float Size = 2.7f, DriveDistance = 46, DriveSeconds = 3.4f, SeenTimes = 12;

    static readonly Vector3 parked = new(7.8f, 0, -0.6f);

    SceneObject scooter = null!, label = null!;
    TimerUI timer = null!;
    float driven = 1;

    /// <summary>Shows the marker at a pin, or hides it if no search is running there.</summary>
    public static void Show(SceneObject pin, bool isSearchRunning, MapLabels labels)
    {
        var marker = pin.Get<ScoutMapMarker>();
        if (!isSearchRunning)
        {
            marker?.SetShown(false);
            return;
        }
        marker ??= pin.Add<ScoutMapMarker>(newMarker => newMarker.Build(labels));
        marker.SetShown(true);
    }

    void Build(MapLabels labels)
    {
        scooter = new SceneObject("scooter", Object) { LocalPosition = parked, LocalScale = new(Size), LocalAngles = new(0, 180, 0) };
        scooter.Add<ModelView>(static view => view.ModelName = "scout_scooter");
        label = labels.AddLabel(new SceneObject("above", scooter) { LocalPosition = new(0, 1.3f, 0) }, scooter, 0.45f, 0.7f);
        var tag = label.Child("time left").PinAt(new(0.5f, 0), new(172, 44));
        tag.AddBackground(Theme.Pill);
        tag.Picture(Icons.Portrait("scout_dora"), 40).Object.PinAt(new(0, 0.5f), new(40), new(4, 0));
        timer = tag.Timer(120, isOnDarkBackground: true);
        timer.Object.PinAt(new(1, 0.5f), new(120, 34), new(-6, 0));
    }

    void SetShown(bool isShown)
    {
        scooter.SetActive(isShown);
        label.SetActive(isShown);
        var end = DataContainers.Get<RuntimeScoutScriptable>().Data.dropRateBuff.endDateTime;
        if (!isShown || timer.GetEndDateTime() == end)
            return;
        timer.SetTimer(end, static () => Send(new OnUpdateScout()));
        var minutes = DataContainers.Get<RuntimeScoutScriptable>().currentScoutItems.scoutData?.durationMinutes ?? 0;
        // lets the scooter drive to the pin if the search has begun a few seconds ago; otherwise the scooter is already there
        driven = (end - GameTimeController.GetServerCurrentTime())?.TotalSeconds > minutes * 60 - SeenTimes ? 0 : 1;
        Drive();
    }

    protected override void OnStep()
    {
        if (driven >= 1)
            return;
        driven = MathF.Min(1, driven + World.Time.Delta / DriveSeconds);
        Drive();
    }

    void Drive()
    {
        var remainingFraction = 1 - Ease.QuadOut.At(driven);
        var height = driven < 1 ? 0.16f * MathF.Abs(MathF.Sin(remainingFraction * 40)) : 0;
        scooter.LocalPosition = parked + new Vector3(DriveDistance * remainingFraction, height, 0);
    }
}
