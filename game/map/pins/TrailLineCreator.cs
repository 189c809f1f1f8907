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
    const float StepSeconds = 0.06f;
    const int StepCount = 20;

    readonly List<Vector3> completedPoints = [];
    Routine? growRoutine;

    /// <summary>Does nothing. The trail line is the map's highway, which <see cref="MapHighwayBuilder"/> has already built.</summary>
    public void CreateTrailLine() { }

    /// <summary>Extends the golden line to the player's latest pin. The line grows gradually if the map is visible.</summary>
    public void RefreshTrailLine()
    {
        var latestPin = GameData.MapPins.GetLastProgressionPinOnMap();
        if (latestPin is null)
            return;

        growRoutine?.Stop();
        growRoutine = null;

        // the highway always leads eastwards, in the direction of X
        var highwayPoints = lineRenderer.Points;
        var targetCount = highwayPoints.Count(point => point.X <= latestPin.Object.Position.X);
        var isFirstUpdate = completedPoints.Count == 0;
        var growsVisibly = !isFirstUpdate && targetCount > completedPoints.Count && Object.IsActiveInHierarchy;
        if (growsVisibly)
            growRoutine = StartRoutine(AnimateLineTo(targetCount));
        else
            ShowCompletedPoints(targetCount);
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

    /// <summary>Shows the golden line on the first points of the highway.</summary>
    void ShowCompletedPoints(int count)
    {
        if (completedPoints.Count == count)
            return;

        var highwayPoints = lineRenderer.Points;
        completedPoints.Clear();
        foreach (var point in highwayPoints.Take(count))
            completedPoints.Add(point with { Y = LineHeight });

        var goldenLine = lineRendererDynamic;
        goldenLine.SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(completedPoints));
    }
}
