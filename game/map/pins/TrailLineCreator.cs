namespace Vantor;

/// <summary>The highway along the main stops; the part that the player has travelled shines.</summary>
public class TrailLineCreator : Component
{
    /// <summary>The whole way, and what of it lies behind the player.</summary>
    public LineView lineRenderer = null!, lineRendererDynamic = null!;

    /// <summary>The gold lies on the road.</summary>
    const float Height = 0.26f;

    /// <summary>It grows in steps, each of so many seconds.</summary>
    const float StepTime = 0.06f;
    const int Steps = 20;

    readonly List<Vector3> travelled = [];
    Routine? growing;

    /// <summary>The way stands with the land.</summary>
    public void CreateTrailLine() { }

    /// <summary>The gold reaches the stop at which the player is; who sees the map watches it grow there.</summary>
    public void RefreshTrailLine()
    {
        if (Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap() is not { } pin)
            return;
        growing?.Stop();
        growing = null;
        var reached = lineRenderer.Points.Count(point => point.X <= pin.Object.Position.X);
        if (travelled.Count == 0 || reached <= travelled.Count || !Object.ActiveInHierarchy)
            Show(reached);
        else
            growing = StartRoutine(GrowTo(reached));
    }

    IEnumerator GrowTo(int reached)
    {
        var from = travelled.Count;
        for (var step = 1; step <= Steps; step++)
        {
            Show(from + (reached - from) * step / Steps);
            yield return new WaitSeconds(StepTime);
        }
    }

    void Show(int count)
    {
        if (travelled.Count == count)
            return;
        travelled.Clear();
        foreach (var point in lineRenderer.Points)
            if (travelled.Count < count)
                travelled.Add(point with { Y = Height });
        lineRendererDynamic.SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(travelled));
    }
}
