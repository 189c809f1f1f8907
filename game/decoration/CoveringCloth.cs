namespace Vantor;

/// <summary>A cloth that covers a statue, or a part of a building, while its look changes.</summary>
public sealed class CoveringCloth : Component
{
    const float SwayDegrees = 7, SwaysPerSecond = 1.4f;

    /// <summary>The height in metres above the covered object at which the cloth is above the screen.</summary>
    float hiddenHeight;

    /// <summary>The position of the cloth while it covers the object.</summary>
    Vector3 coveringPosition;

    /// <summary>Adds a cloth that covers a statue and its pedestal.</summary>
    /// <param name="statueHeight">The height of the statue's top above the ground, in metres.</param>
    public static CoveringCloth AddToStatue(SceneObject statuePosition, float statueHeight)
    {
        // some statues are 4 metres wide
        const float width = 4.6f, spaceAboveStatue = 0.5f;
        var scale = new Vector3(width, statueHeight + spaceAboveStatue, width);

        // a tall window shows more of the air above the statue
        var screen = statuePosition.World.Ui.ScreenSizeInPixels;
        var hiddenHeight = screen.Y > screen.X ? 23 : 15;
        return AddTo(statuePosition, "statue_cloth", position: new(0, 0.05f, 0), scale, hiddenHeight);
    }

    /// <summary>Adds a painters' sheet that covers a part of a building.</summary>
    public static CoveringCloth AddToBuilding(SceneObject building, Box3 coveredPart)
    {
        const float margin = 0.15f;
        var position = coveredPart.Centre with { Y = coveredPart.Min.Y };
        return AddTo(building, "painters_sheet", position, scale: coveredPart.Size + new Vector3(margin), hiddenHeight: 24);
    }

    static CoveringCloth AddTo(SceneObject parent, string modelName, Vector3 position, Vector3 scale, float hiddenHeight)
    {
        var clothObject = new SceneObject("cloth", parent) { LocalPosition = position + new Vector3(0, hiddenHeight, 0), LocalScale = scale };
        clothObject.Add<ModelView>(view =>
        {
            view.ModelName = modelName;
            view.MovesConstantly = true;

            // otherwise its shadow would move over the neighbourhood before the cloth is in view
            view.CastsShadow = false;
        });
        return clothObject.Add<CoveringCloth>(cloth =>
        {
            cloth.coveringPosition = position;
            cloth.hiddenHeight = hiddenHeight;
        });
    }

    /// <summary>Lets the cloth sway in the air. The lower it is, the less it sways.</summary>
    protected override void OnStep()
    {
        var (sin, cos) = MathF.SinCos((float)(World.Time.ScaledSeconds * SwaysPerSecond % 1) * MathF.Tau);
        var swayStrength = (Object.LocalPosition.Y - coveringPosition.Y) / hiddenHeight;
        Object.LocalEulerAngles = new Vector3(sin, 0, cos) * SwayDegrees * swayStrength;
    }

    /// <summary>Lets the cloth sink over the object.</summary>
    public IEnumerator Cover(float seconds)
    {
        yield return Object.TweenLocalPosition(coveringPosition, seconds, Ease.QuadInOut);
    }

    /// <summary>Lifts the cloth off the object, until it is above the screen.</summary>
    public IEnumerator Uncover(float seconds)
    {
        yield return Object.TweenLocalPosition(coveringPosition + new Vector3(0, hiddenHeight, 0), seconds, Ease.QuadIn);
    }
}
