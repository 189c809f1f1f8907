namespace Vantor.UI;

/// <summary>Shows a 3D model in the interface, with a camera of its own.</summary>
public class Element3DUIBase : Component
{
    /// <summary>The space that is always left on each side of the model, as a fraction of the view.</summary>
    const float MinMargin = 0.03f;

    /// <summary>The parent of the model. It is hidden while a model loads.</summary>
    public SceneObject container3DItem = null!;

    public Ui3DModelView targetCamera = null!;

    /// <summary>At 1 the model fills the view. Higher values leave more space around it.</summary>
    public float cameraMargin = 1;

    /// <summary>True also creates a picture of each model, for <see cref="GetSavedTexture2d"/>.</summary>
    public bool saveToTexture2d;

    /// <summary>The model that is shown, or null.</summary>
    public SceneObject? spawnedItemModel;
    public bool isLoading;

    TaskCompletionSource<Picture> texture2dTask = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>The asset of the model that was requested last. It must be released.</summary>
    AddressableInstanceAsset? requestedAsset;

    /// <summary>Loads and shows a model. Returns null if it is missing, or if another one was requested meanwhile.</summary>
    protected async Task<SceneObject?> Load3DObject(string addressableID)
    {
        ReleaseItem3D();
        container3DItem.SetActive(false);

        var asset = new AddressableInstanceAsset(addressableID, container3DItem);
        requestedAsset = asset;
        isLoading = true;
        var model = await asset.Load();

        // another model may have been requested in the meantime
        var isStillWanted = requestedAsset == asset;
        if (!isStillWanted)
            return null;

        isLoading = false;
        if (model is not null)
            ShowLoadedModel(model);
        return model;
    }

    void ShowLoadedModel(SceneObject model)
    {
        spawnedItemModel = model;
        model.LocalScale = Vector3.One;
        model.LocalPosition = Vector3.Zero;
        container3DItem.SetActive(true);
        FocusOn(model, cameraMargin);
        if (saveToTexture2d)
            SavePicture(targetCamera.ModelView).Forget();
    }

    /// <summary>Releases the model, even if it is still loading.</summary>
    public void ReleaseItem3D()
    {
        requestedAsset?.Release();
        requestedAsset = null;
        spawnedItemModel = null;
        isLoading = false;
    }

    /// <summary>
    /// Returns the bounding box of the enabled models of an object and its children. The first model always counts, so that the box has a size even if all
    /// models are disabled.
    /// </summary>
    public virtual Box3 GetBoundsWithChildren(SceneObject target)
    {
        var bounds = Box3.Empty;
        foreach (var modelView in target.GetAllInBranch<ModelView>(withInactive: true))
        {
            var isFirst = bounds.IsEmpty;
            if (modelView.Enabled || isFirst)
                bounds = bounds.Union(modelView.WorldBounds);
        }

        // an empty box has infinite coordinates, so an object without models gets a box with the size 0 instead
        return bounds.IsEmpty ? default : bounds;
    }

    /// <summary>Moves the camera so that the object's model fills the view. Called when a model has loaded.</summary>
    /// <param name="marginPercentage">At 1 the model fills the view. Higher values leave more space around it.</param>
    public virtual void FocusOn(SceneObject focusedObject, float marginPercentage)
    {
        var modelView = focusedObject.GetInBranch<ModelView>(withInactive: true);
        if (modelView is null)
            return;

        // the space is divided between the two sides of the model
        var marginPerSide = MathF.Max(0, (marginPercentage - 1) / 2);
        targetCamera.Margin = marginPerSide + MinMargin;
        targetCamera.ShowExisting(modelView);
    }

    /// <summary>Draws a picture of the model on another thread, for <see cref="GetSavedTexture2d"/>.</summary>
    async Task SavePicture(ModelView view)
    {
        // reads all values now, because the other thread may not use the view
        var model = view.Model;
        var variant = view.Look;
        var skin = view.SkinName;
        var state = view.ModelStateName;
        var size = targetCamera.TextureSize;
        var turn = targetCamera.TurnDegrees;
        var tilt = targetCamera.TiltDegrees;

        var drawnModel = spawnedItemModel;
        var picture = await BackgroundWork.Run(() => ModelPictureRenderer.DrawModel(model, size, variant, skin, state, turn, tilt));
        var isStillShown = spawnedItemModel == drawnModel;
        if (!isStillShown)
            return;

        // a task can only have one result, so the picture of each model needs a new one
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
