namespace Engine;

/// <summary>A component that shows a 3D model at the place of its object. The model's colours (skin) and condition (look, such as dirty) can change at any
/// time.</summary>
public class ModelView : Component
{
    /// <summary>The meshes on the 3D scene: one for the whole model or, after <see cref="CreateParts"/>, one for each part. Empty while the component doesn't
    /// work.</summary>
    readonly List<SceneMesh> meshes = [];

    /// <summary>The objects that move the parts of the model. The first one is this component's own object. Empty until a caller needs a part.</summary>
    SceneObject[] parts = [];

    bool HasSeparateParts => parts.Length > 0;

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
            RebuildMeshes();
        }
    }

    public string SkinName
    {
        get => skin;
        set
        {
            skin = value;
            UpdateColours();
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
            RebuildMeshes();
        }
    }

    public ModelLook Look
    {
        get => look;
        set
        {
            if (look == value)
                return;

            var previousState = ModelStateName;
            look = value;
            if (ModelStateName != previousState)
                RebuildMeshes();
            else
                UpdateColours();
        }
    }

    /// <summary>How much white is mixed into the colours, from 0 to 1. Lets the model flash or glow.</summary>
    public float HighlightStrength
    {
        get => highlight;
        set
        {
            highlight = value;
            foreach (var mesh in meshes)
                mesh.HighlightStrength = value;
        }
    }

    /// <summary>Metres that the model has walked. Its legs and arms swing accordingly.</summary>
    public float WalkedMetres
    {
        set
        {
            foreach (var mesh in meshes)
                mesh.WalkedMetres = value;
        }
    }

    /// <summary>How transparent a model of glass, light or smoke is, from 0 (least) to 1 (invisible). The first colour of such a model has the finish "soft".
    /// Must be set again each time the model appears, and after its name, state or look changes.</summary>
    public float Transparency
    {
        set
        {
            foreach (var mesh in meshes)
                mesh.Transparency = value;
        }
    }

    public bool IsVisible
    {
        get => isVisible;
        set
        {
            isVisible = value;
            foreach (var mesh in meshes)
                mesh.IsVisible = value;
        }
    }

    public bool CastsShadow { get; set; } = true;

    /// <summary>True for models that move nearly all the time, such as cars: their shadow is drawn anew in
    /// each frame. Set it before the component is created.</summary>
    public bool MovesConstantly { get; set; }

    public Model Model => Library.GetModel(modelName);

    /// <summary>The axis-aligned box around the model in the world.</summary>
    public Box3 WorldBounds => Model.Bounds.Transform(Object.LocalToWorld);

    /// <summary>A number that changes when the model or one of its parts is moved, rotated or scaled, or when its legs move.</summary>
    internal int PlacementHash
    {
        get
        {
            var hash = new HashCode();
            hash.Add(Object.LocalToWorld);
            foreach (var part in parts)
                hash.Add(part.LocalToWorld);
            foreach (var mesh in meshes)
                hash.Add(mesh.WalkedMetres);
            return hash.ToHashCode();
        }
    }

    RenderScene UsedRenderScene => RenderScene ?? World.RenderScene;

    /// <summary>Returns the distance at which a ray hits the model, or null if it misses or the model is invisible. All parts are assumed to be in their
    /// original places.</summary>
    public float? FindHitDistance(in Ray ray)
    {
        if (!isVisible || modelName.Length == 0)
            return null;

        // most rays miss the box around the model, which is found out quickly
        if (ray.FindDistanceTo(WorldBounds) is null)
            return null;

        var localRay = ray.ToLocal(Object.WorldToLocal, out var modelUnitsPerMetre);
        if (localRay is null)
            return null;

        var distanceInModelUnits = Model.GetMesh(state).FindHitDistance(localRay.Value);
        return distanceInModelUnits / modelUnitsPerMetre;
    }

    /// <summary>Returns a part of the model as an object that can be moved, rotated and scaled about its pivot; null if there is no such part.</summary>
    public SceneObject? FindPart(string name)
    {
        var index = Model.FindPartIndex(name);
        if (index < 0)
            return null;

        // until the first call, the whole model is a single mesh
        if (!HasSeparateParts)
        {
            CreateParts();
            RebuildMeshes();
        }

        return parts[index];
    }

    /// <summary>Returns the position and rotation in the world of one of the model's named points. Returns null if there is no such point.</summary>
    public Matrix4x4? FindPoint(string name)
    {
        var point = Model.FindPoint(name);
        if (point is null)
            return null;

        var partToWorld = HasSeparateParts
            ? parts[point.PartIndex].LocalToWorld
            : Model.GetPartMatrix(point.PartIndex) * Object.LocalToWorld;
        return point.ToPart * partToWorld;
    }

    /// <summary>Creates an object for each part of the model, below the object of its parent part.</summary>
    void CreateParts()
    {
        var model = Model;
        parts = new SceneObject[model.Parts.Count];

        // the body is moved by this component's own object
        parts[0] = Object;
        for (var index = 1; index < parts.Length; index++)
        {
            var part = model.Parts[index];
            var partObject = new SceneObject(part.Name, parts[part.ParentIndex]);
            if (Matrix4x4.Decompose(part.ToParent, out var scale, out var rotation, out var position))
            {
                partObject.LocalPosition = position;
                partObject.LocalRotation = rotation;
                partObject.LocalScale = scale;
            }

            parts[index] = partObject;
        }
    }

    void RemoveParts()
    {
        // the first object isn't destroyed, because it is this component's own
        for (var index = parts.Length - 1; index > 0; index--)
            parts[index].Destroy();
        parts = [];
    }

    /// <summary>Replaces the meshes on the 3D scene by those of the current model, state and parts.</summary>
    void RebuildMeshes()
    {
        RemoveMeshes();
        if (!IsWorking || modelName.Length == 0)
            return;

        var model = Model;
        var shownState = ModelStateName;
        var palette = model.GetPalette(skin, look);
        if (!HasSeparateParts)
        {
            AddMesh(model.GetDetailLevels(Model.AllParts, shownState), palette, Object);
            return;
        }

        for (var index = 0; index < parts.Length; index++)
            AddMesh(model.GetDetailLevels(index, shownState), palette, parts[index]);
    }

    void AddMesh(in MeshDetailLevels detailLevels, ModelPalette palette, SceneObject owner)
    {
        // a part without any triangles only holds other parts
        var hasTriangles = detailLevels.Full.Indices.Length > 0;
        if (!hasTriangles)
            return;

        var mesh = UsedRenderScene.Add(detailLevels, palette, owner, CastsShadow, MovesConstantly);
        mesh.HighlightStrength = highlight;
        mesh.IsVisible = isVisible;
        meshes.Add(mesh);
    }

    void RemoveMeshes()
    {
        foreach (var mesh in meshes)
            UsedRenderScene.Remove(mesh);
        meshes.Clear();
    }

    /// <summary>Gives the meshes the colours of the current skin and look.</summary>
    void UpdateColours()
    {
        if (meshes.Count == 0)
            return;

        var palette = Model.GetPalette(skin, look);
        foreach (var mesh in meshes)
            mesh.Palette = palette;
    }

    protected internal override void OnEnabled() => RebuildMeshes();

    protected internal override void OnDisabled() => RemoveMeshes();
}
