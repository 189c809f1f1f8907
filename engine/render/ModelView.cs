namespace Engine;

/// <summary>A component that shows a 3D model at the place of its object. The model's colours (skin) and condition (look, such as dirty) can change at any
/// time.</summary>
public class ModelView : Component
{
    readonly List<SceneMesh> items = [];
    SceneObject?[] parts = [];
    string modelName = "", skin = "", state = "";
    ModelLook look;
    float highlight;
    bool isVisible = true;

    /// <summary>The library that the model is loaded from.</summary>
    public ModelLibrary Library { get; set; } = ModelLibrary.Shared;

    /// <summary>The 3D scene on which the model is drawn; null for the world's own 3D scene.</summary>
    public RenderScene? RenderScene { get; set; }

    public string ModelName
    {
        get => modelName;
        set
        {
            if (modelName == value)
                return;

            modelName = value;
            RemoveParts();
            Rebuild();
        }
    }

    public string SkinName
    {
        get => skin;
        set
        {
            skin = value;
            Repaint();
        }
    }

    /// <summary>The state of the model, such as "happy" for a face. Shapes that the model's file marks with "when happy" are visible only in this state. If no
    /// state is set, <see cref="Look"/> determines it.</summary>
    public string ModelStateName
    {
        get => state.Length > 0 ? state : look.GetMatchingModelStateName();
        set
        {
            if (state == value)
                return;
            state = value;
            Rebuild();
        }
    }

    public ModelLook Look
    {
        get => look;
        set
        {
            if (look == value)
                return;

            var shown = ModelStateName;
            look = value;
            if (ModelStateName != shown)
                Rebuild();
            else
                Repaint();
        }
    }

    /// <summary>How much white is mixed into the colours, from 0 to 1. Lets the model flash or glow.</summary>
    public float HighlightStrength
    {
        get => highlight;
        set
        {
            highlight = value;
            foreach (var item in items)
                item.HighlightStrength = value;
        }
    }

    /// <summary>Metres that the model has walked. Its legs and arms swing accordingly.</summary>
    public float WalkedDistance
    {
        set
        {
            foreach (var item in items)
                item.WalkedMetresOrFade = value;
        }
    }

    public bool IsVisible
    {
        get => isVisible;
        set
        {
            isVisible = value;
            foreach (var item in items)
                item.IsVisible = value;
        }
    }

    public bool CastsShadow { get; set; } = true;

    /// <summary>True for models that move nearly all the time, such as cars: their shadow is drawn anew in
    /// each frame. Set it before the component is created.</summary>
    public bool MovesConstantly { get; set; }

    public Model Model => Library.GetModel(modelName);

    /// <summary>The axis-aligned box around the model in the world.</summary>
    public Box3 WorldBounds => Model.Bounds.Transform(Object.LocalToWorld);

    /// <summary>Returns the distance at which a ray hits the model, or null if it misses or the model is invisible. All parts are assumed to be in their
    /// original places.</summary>
    public float? FindHitDistance(in Ray ray) =>
        isVisible && modelName.Length > 0 && ray.FindDistanceTo(WorldBounds) is not null && ray.ToLocal(Object.WorldToLocal, out var length) is { } own
            ? Model.GetMesh(state).FindHitDistance(own) / length : null;

    /// <summary>Returns a part of the model as an object that can be moved, rotated and scaled about its pivot; null if there is no such part.</summary>
    public SceneObject? FindPart(string name)
    {
        var index = Model.FindPartIndex(name);
        if (index < 0)
            return null;

        if (parts.Length == 0)
        {
            CreateParts();
            Rebuild();
        }

        return parts[index];
    }

    /// <summary>Returns the position and rotation in the world of one of the model's named points. Returns null if there is no such point.</summary>
    public Matrix4x4? FindPoint(string name)
    {
        if (Model.FindPoint(name) is not { } point)
            return null;
        return point.ToPart * (parts.Length > 0 ? parts[point.PartIndex]!.LocalToWorld : Model.GetPartMatrix(point.PartIndex) * Object.LocalToWorld);
    }

    void CreateParts()
    {
        var model = Model;
        parts = new SceneObject[model.Parts.Count];
        parts[0] = Object;
        for (var index = 1; index < parts.Length; index++)
        {
            var part = model.Parts[index];
            var made = new SceneObject(part.Name, parts[part.ParentIndex]);
            if (Matrix4x4.Decompose(part.ToParent, out var scale, out var turn, out var position))
            {
                made.LocalPosition = position;
                made.LocalRotation = turn;
                made.LocalScale = scale;
            }

            parts[index] = made;
        }
    }

    void RemoveParts()
    {
        for (var index = parts.Length - 1; index > 0; index--)
            parts[index]!.Destroy();
        parts = [];
    }

    void Rebuild()
    {
        Clear();
        if (!IsWorking || modelName.Length == 0)
            return;

        var model = Model;
        var shown = ModelStateName;
        var palette = Model.GetPalette(skin, look);
        var scene = RenderScene ?? World.RenderScene;
        for (var index = parts.Length == 0 ? -1 : 0; index < parts.Length; index++)
        {
            var meshes = model.GetDetailLevels(index, shown);
            if (meshes.Full.Indices.Length == 0)
                continue;
            var item = scene.Add(meshes, palette, index < 0 ? Object : parts[index], CastsShadow, MovesConstantly);
            item.HighlightStrength = highlight;
            item.IsVisible = isVisible;
            items.Add(item);
        }
    }

    void Repaint()
    {
        if (items.Count == 0)
            return;

        var palette = Model.GetPalette(skin, look);
        foreach (var item in items)
            item.Palette = palette;
    }

    void Clear()
    {
        foreach (var item in items)
            (RenderScene ?? World.RenderScene).Remove(item);
        items.Clear();
    }

    protected internal override void OnEnabled() => Rebuild();

    protected internal override void OnDisabled() => Clear();
}
