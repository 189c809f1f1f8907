namespace Vantor;

/// <summary>A cloth that covers a statue, or a part of a building, while its look changes. Balloons carry it.</summary>
public sealed class CoveringCloth : Component
{
    const float SwayDegrees = 4, SwaysPerSecond = 1.4f;

    /// <summary>The factors that turn a position at one corner of the cloth into the same position at each of the four corners.</summary>
    static readonly Vector3[] cornerSigns = [new(1, 1, 1), new(1, 1, -1), new(-1, 1, 1), new(-1, 1, -1)];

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

        return AddTo(statuePosition, "statue_cloth", position: new(0, 0.05f, 0), scale, balloonPlace: new(0.3f, 0.65f, 0.3f));
    }

    /// <summary>Adds a painters' sheet that covers a part of a building.</summary>
    public static CoveringCloth AddToBuilding(SceneObject building, Box3 coveredPart)
    {
        const float margin = 0.15f;
        var position = coveredPart.Centre with { Y = coveredPart.Min.Y };
        return AddTo(building, "painters_sheet", position, scale: coveredPart.Size + new Vector3(margin), balloonPlace: new(0.5f, 0.6f, 0.5f));
    }

    /// <summary>Adds a cloth that hangs above the screen. <see cref="Cover"/> then lets it sink to its position.</summary>
    /// <param name="balloonPlace">Where balloons are tied to one corner of the cloth's model. They are tied to the other corners in the same way.</param>
    static CoveringCloth AddTo(SceneObject parent, string modelName, Vector3 position, Vector3 scale, Vector3 balloonPlace)
    {
        var hiddenHeight = FindHeightAboveScreen(parent, position, clothWidth: MathF.Max(scale.X, scale.Z));
        var clothObject = new SceneObject("cloth", parent) { LocalPosition = position + new Vector3(0, hiddenHeight, 0), LocalScale = scale };
        AddModel(clothObject, modelName);

        // the balloons keep their own size, although they belong to the stretched cloth
        var scaleOfBalloons = Vector3.One / scale;
        foreach (var signs in cornerSigns)
        {
            var balloons = new SceneObject("balloons", clothObject) { LocalPosition = balloonPlace * signs, LocalScale = scaleOfBalloons };
            AddModel(balloons, "cloth_balloons");
        }

        return clothObject.Add<CoveringCloth>(cloth =>
        {
            cloth.coveringPosition = position;
            cloth.hiddenHeight = hiddenHeight;
        });
    }

    static void AddModel(SceneObject target, string modelName) => target.Add<ModelView>(view =>
    {
        view.ModelName = modelName;
        view.MovesConstantly = true;

        // otherwise its shadow would move over the neighbourhood before the cloth is in view
        view.CastsShadow = false;
    });

    /// <summary>Returns the lowest height above a position at which a cloth is above the screen. From there, the player sees almost its whole way.</summary>
    static float FindHeightAboveScreen(SceneObject parent, Vector3 position, float clothWidth)
    {
        const float maxHeight = 30;
        var cameras = parent.World.Cameras;
        var screenHeight = parent.World.Ui.ScreenSizeInPixels.Y;
        var height = 1f;
        while (height < maxHeight && GetScreenPosition(height).Y < screenHeight)
            height++;

        // the cloth's front side is lower on the screen than its middle, so the whole cloth must be higher
        return height + clothWidth / 2;

        Vector3 GetScreenPosition(float height) =>
            cameras.WorldToScreen(Vector3.Transform(position + new Vector3(0, height, 0), parent.LocalToWorld));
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
        yield return Object.TweenLocalPosition(coveringPosition, seconds, Ease.QuadOut);
    }

    /// <summary>Lifts the cloth off the object, until it is above the screen.</summary>
    public IEnumerator Uncover(float seconds)
    {
        yield return Object.TweenLocalPosition(coveringPosition + new Vector3(0, hiddenHeight, 0), seconds, Ease.QuadIn);
    }
}
