namespace Vantor;

/// <summary>The highway along the main stops; the part that the player has travelled shines.</summary>
public class TrailLineCreator : Component
{
    /// <summary>The whole way, and what of it lies behind the player.</summary>
    public LineView lineRenderer = null!, lineRendererDynamic = null!;

    readonly List<Vector3> travelled = [];

    /// <summary>The way stands with the land.</summary>
    public void CreateTrailLine() { }

    public void RefreshTrailLine()
    {
        if (Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap() is not { } pin)
            return;
        travelled.Clear();
        foreach (var point in lineRenderer.Points)
            if (point.X <= pin.Object.Position.X)
                travelled.Add(point with { Y = Height });
        if (travelled.Count != lineRendererDynamic.Points.Count)
            lineRendererDynamic.SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(travelled));
    }

    /// <summary>The gold lies on the road.</summary>
    const float Height = 0.26f;
}
