namespace Vantor.UI;

/// <summary>Shows a 3D model in the interface, with a camera of its own.</summary>
public class Element3DUIBase : Component
{
    /// <summary>The parent of the model. It is hidden while a model loads.</summary>
    public SceneObject container3DItem = null!;

    public Ui3DModelView targetCamera = null!;

    /// <summary>At 1 the model fills the view. Higher values leave more space around it.</summary>
    public float cameraMargin = 1;

    /// <summary>True also creates a picture of each model, for <see cref="GetSavedTexture2d"/>.</summary>
    public bool saveToTexture2d;

    public SceneObject? spawnedItemModel;
    public bool isLoading;

    TaskCompletionSource<Picture> texture2dTask = new(TaskCreationOptions.RunContinuationsAsynchronously);
    AddressableInstanceAsset? asset;

    /// <summary>Loads and shows a model. Returns null if it is missing, or if another one was requested meanwhile.</summary>
    protected async Task<SceneObject?> Load3DObject(string addressableID)
    {
        ReleaseItem3D();
        container3DItem.SetActive(false);
        var wanted = asset = new AddressableInstanceAsset(addressableID, container3DItem);
        isLoading = true;
        var model = await wanted.Load();
        if (asset != wanted)
            return null;

        isLoading = false;
        if (model is null)
            return null;

        spawnedItemModel = model;
        model.LocalScale = System.Numerics.Vector3.One;
        model.LocalPosition = System.Numerics.Vector3.Zero;
        container3DItem.SetActive(true);
        FocusOn(model, cameraMargin);
        if (saveToTexture2d)
            SavePicture(targetCamera.ModelView).Forget();
        return model;
    }

    /// <summary>Releases the model, even if it is still loading.</summary>
    public void ReleaseItem3D()
    {
        asset?.Release();
        asset = null;
        spawnedItemModel = null;
        isLoading = false;
    }

    /// <summary>Returns the bounding box of all models of an object and its children.</summary>
    public virtual Box3 GetBoundsWithChildren(SceneObject target)
    {
        var bounds = Box3.Empty;
        foreach (var renderer in target.GetAllInBranch<ModelView>(withInactive: true))
            if (renderer.Enabled || bounds.IsEmpty)
                bounds = bounds.Union(renderer.WorldBounds);
        return bounds.IsEmpty ? default : bounds;
    }

    public virtual void FocusOn(SceneObject focusedObject, float marginPercentage)
    {
        if (focusedObject.GetInBranch<ModelView>(withInactive: true) is not { } model)
            return;
        targetCamera.Margin = MathF.Max(0, (marginPercentage - 1) / 2) + 0.03f;
        targetCamera.ShowExisting(model);
    }

    async Task SavePicture(ModelView view)
    {
        var model = view.Model;
        var variant = view.Look;
        var skin = view.SkinName;
        var state = view.ModelStateName;
        var size = targetCamera.TextureSize;
        var turn = targetCamera.TurnDegrees;
        var tilt = targetCamera.TiltDegrees;
        var model3D = spawnedItemModel;
        var picture = await BackgroundWork.Run(() => ModelPictureRenderer.DrawModel(model, size, variant, skin, state, turn, tilt));
        if (spawnedItemModel != model3D)
            return;

        if (texture2dTask.Task.IsCompleted)
            texture2dTask = new(TaskCreationOptions.RunContinuationsAsynchronously);
        texture2dTask.SetResult(picture);
    }

    /// <summary>Returns the picture of the model, or null if <see cref="saveToTexture2d"/> is off.</summary>
    public Task<Picture>? GetSavedTexture2d() => saveToTexture2d ? texture2dTask.Task : null;

    protected override void OnDestroyed()
    {
        ReleaseItem3D();
        container3DItem?.Destroy();
    }
}
