using System.Runtime.InteropServices;

namespace Vantor;

/// <summary>
/// Shows the player's progress on the map: the highway that connects the pins of the main trail is golden up to the latest pin that the player has reached.
/// </summary>
public class TrailLineCreator : Component
{
    /// <summary>The grey line that shows the whole highway on the map.</summary>
    public LineView lineRenderer = null!;

    /// <summary>The golden line on the highway, which ends at the latest map pin that the player has reached.</summary>
    public LineView lineRendererDynamic = null!;

    /// <summary>Height of the golden line that shows the player's progress, in metres. The line lies just above the map's highway.</summary>
    const float LineHeight = 0.26f;

    /// <summary>Seconds between two steps of the animation that extends the golden line along the map's highway.</summary>
    const float StepSeconds = 0.04f;
    const int StepCount = 20;

    /// <summary>How long the golden line grows.</summary>
    public const float GrowSeconds = StepSeconds * StepCount;

    readonly List<Vector3> completedPoints = [];
    Routine? growRoutine;

    IReadOnlyList<Vector3> HighwayPoints => lineRenderer.Points;

    LineView GoldenLine => lineRendererDynamic;

    /// <summary>Does nothing. The trail line is the map's highway, which <see cref="MapHighwayBuilder"/> has already built.</summary>
    public void CreateTrailLine() { }

    /// <summary>Extends the golden line to the player's latest pin. The line grows gradually if the map is visible.</summary>
    public void RefreshTrailLine()
    {
        if (GameData.MapPins.GetLastProgressionPinOnMap() is { } latestPin)
            ExtendTrailLineTo(latestPin);
    }

    /// <summary>Extends the golden line to a pin of the main trail. The line grows gradually if the map is visible.</summary>
    public void ExtendTrailLineTo(BaseGameplayPin latestPin)
    {
        growRoutine?.Stop();
        growRoutine = null;

        // the highway always leads eastwards, in the direction of X. The golden line covers its points up to the pin
        var reachedPointCount = HighwayPoints.Count(point => point.X <= latestPin.Object.Position.X);

        var isFirstUpdate = completedPoints.Count == 0;
        var mustGrow = !isFirstUpdate && reachedPointCount > completedPoints.Count;
        if (mustGrow && Object.IsActiveInHierarchy)
            growRoutine = StartRoutine(AnimateLineTo(reachedPointCount));
        else
            ShowCompletedPoints(reachedPointCount);
    }

    IEnumerator AnimateLineTo(int targetCount)
    {
        var previousCount = completedPoints.Count;
        for (var step = 1; step <= StepCount; step++)
        {
            var addedCount = (targetCount - previousCount) * step / StepCount;
            ShowCompletedPoints(previousCount + addedCount);
            yield return new WaitSeconds(StepSeconds);
        }
    }

    /// <summary>Shows the golden line from the beginning of the highway.</summary>
    /// <param name="count">The number of the highway's points that the line covers.</param>
    void ShowCompletedPoints(int count)
    {
        var isAlreadyShown = completedPoints.Count == count;
        if (isAlreadyShown)
            return;

        completedPoints.Clear();
        foreach (var point in HighwayPoints.Take(count))
            completedPoints.Add(point with { Y = LineHeight });
        GoldenLine.SetPoints(CollectionsMarshal.AsSpan(completedPoints));
    }
}
