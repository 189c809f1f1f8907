namespace Engine;

/// <summary>
/// Draws the interface. Its graphics are painted on textures, which are reused in each frame until something changes. An object that has textures of its own is
/// called a layer here, together with everything below it that is painted on them: each canvas, each <see cref="CanvasGroup"/>, and each object with a
/// <see cref="CachedUiLayer"/>.
/// </summary>
public sealed class UiRenderer(Ui ui)
{
    /// <summary>The textures of a hidden layer are released after this many frames in which something else has changed.</summary>
    const int MaxHiddenFrames = 600;

    /// <summary>Hidden layers keep their textures for later use. Those that were hidden first lose them when the layers that were hidden after them need more
    /// bytes than this. So the layers that were hidden last keep their textures, whatever their size.</summary>
    const long MaxHiddenBytes = 12 << 20;

    /// <summary>How many bytes of textures outside the view are painted in one frame. More textures have to wait for the next frames.</summary>
    const long MaxBytesAhead = 256 << 10;

    /// <summary>Textures outside the visible area are painted in advance up to this distance, in multiples of that area's size. A single swipe can scroll that
    /// far.</summary>
    const float ScreensAhead = 3;

    /// <summary>Parts of a layer that are farther than this from its middle, in units, aren't drawn.</summary>
    const float MaxDistance = 16_384;

    /// <summary>Below this alpha, a layer is invisible. Above 1 minus this value, it isn't transparent.</summary>
    const float MinVisibleAlpha = 0.002f;

    /// <summary>The value of <see cref="drawnChangeCount"/> with which the next frame collects the textures again, even if nothing has changed.</summary>
    const int Outdated = -1;

    /// <summary>The textures of each layer, found by the layer's root object.</summary>
    readonly Dictionary<SceneObject, LayerTextureCache> layers = [];
    readonly PictureCache pictures = new();

    /// <summary>The textures that the screen shows, the lowest first. They are drawn in each frame, also if nothing has changed.</summary>
    List<ClippedQuad> drawnQuads = [];

    /// <summary>What <see cref="drawnQuads"/> contained before the last change. Layers that keep their last picture take it from here.</summary>
    List<ClippedQuad> previousQuads = [];

    /// <summary>Only used while textures are released. The list is kept, so that it isn't created in each frame.</summary>
    readonly List<SceneObject> layersToRelease = [];

    IQuadRenderer? device;

    /// <summary>The batch that collects graphics at the moment; null if the next graphic begins another one.</summary>
    UiGraphicsBatch? currentBatch;

    /// <summary>The value of <see cref="Ui.AppearanceChangeCount"/> for which <see cref="drawnQuads"/> were collected, or <see cref="Outdated"/>.</summary>
    int drawnChangeCount = Outdated;

    /// <summary>A number that increases whenever the interface is drawn with changes.</summary>
    int uiFrameNumber;

    long bytesPaintedAhead;

    /// <summary>True if a layer of the current frame keeps its last picture, see <see cref="CachedUiLayer.KeepsLastPicture"/>.</summary>
    bool hasKeptPicture;

    /// <summary>True if batches outside the view had to wait for the next frame.</summary>
    bool hasPostponedBatches;

    Box2 Screen => new(Vector2.Zero, ui.ScreenSizeInPixels);

    public void Draw(IQuadRenderer target)
    {
        if (drawnChangeCount != ui.AppearanceChangeCount || device != target)
            CollectQuads(target);

        Box2? currentClip = null;
        foreach (var (quad, clip) in drawnQuads)
        {
            if (clip != currentClip)
            {
                target.SetClip(clip);
                currentClip = clip;
            }

            target.Draw(quad);
        }

        if (currentClip is not null)
            target.SetClip(null);
    }

    /// <summary>Paints what has changed, and lists the textures that are drawn from now on.</summary>
    void CollectQuads(IQuadRenderer target)
    {
        if (device != target)
            ReleaseTextures();
        device = target;
        drawnChangeCount = ui.AppearanceChangeCount;
        uiFrameNumber++;
        (previousQuads, drawnQuads) = (drawnQuads, previousQuads);
        drawnQuads.Clear();

        // a few batches outside the view are painted in advance, and the others in later frames
        bytesPaintedAhead = 0;
        hasPostponedBatches = false;
        hasKeptPicture = false;

        for (var index = 0; index < ui.Canvases.Count; index++)
        {
            var canvas = ui.Canvases[index];
            DrawLayer(canvas.Object, GetParentAlpha(canvas.Object), screenClip: null, canvas.PixelsPerUnit);
        }

        // no textures are released while a kept picture is visible, because it can still show those of objects that no longer exist
        if (!hasKeptPicture)
            ReleaseHiddenLayers();
        if (hasPostponedBatches)
            drawnChangeCount = Outdated;
    }

    /// <summary>Releases all textures. They are painted again when the interface is drawn next.</summary>
    public void ReleaseTextures()
    {
        foreach (var layer in layers.Values)
            layer.Dispose();
        layers.Clear();
        pictures.Dispose();
        drawnQuads.Clear();
        previousQuads.Clear();
        drawnChangeCount = Outdated;
    }

    /// <summary>Releases the textures of layers that are destroyed or were hidden long ago. Also releases those that were hidden first, if the layers that were
    /// hidden after them need too much memory.</summary>
    void ReleaseHiddenLayers()
    {
        foreach (var (root, layer) in layers)
            if (root.IsDestroyed || layer.LastUsedUiFrameNumber < uiFrameNumber - MaxHiddenFrames)
                layersToRelease.Add(root);
        ReleaseListedLayers();

        var oldestFrame = uiFrameNumber;
        foreach (var layer in layers.Values)
            oldestFrame = Math.Min(oldestFrame, layer.LastUsedUiFrameNumber);
        if (GetBytesHiddenAfter(oldestFrame) <= MaxHiddenBytes)
            return;

        // these can be several layers, such as the parts of a window that was closed
        foreach (var (root, layer) in layers)
            if (layer.LastUsedUiFrameNumber == oldestFrame)
                layersToRelease.Add(root);
        ReleaseListedLayers();
    }

    /// <summary>Returns the size of the textures of all hidden layers that were still visible after a frame.</summary>
    long GetBytesHiddenAfter(int frameNumber)
    {
        var bytes = 0L;
        foreach (var layer in layers.Values)
            if (layer.LastUsedUiFrameNumber > frameNumber && layer.LastUsedUiFrameNumber < uiFrameNumber)
                bytes += layer.ByteSize;
        return bytes;
    }

    void ReleaseListedLayers()
    {
        foreach (var root in layersToRelease)
            if (layers.Remove(root, out var layer))
                layer.Dispose();
        layersToRelease.Clear();
    }

    /// <summary>Returns the combined alpha of all groups that contain a canvas. In this way, a canvas inside a page fades with the page.</summary>
    static float GetParentAlpha(SceneObject canvas)
    {
        var alpha = 1f;
        for (var parent = canvas.Parent; parent is not null; parent = parent.Parent)
            if (parent.Get<CanvasGroup>() is { Enabled: true } group)
                alpha *= group.Alpha;
        return alpha;
    }

    /// <summary>Returns true if an object gets textures of its own, instead of being painted on the texture of its layer.</summary>
    static bool HasOwnTextures(SceneObject branch, in LayerState layer)
    {
        if (!layer.IsFading)
            return branch.Get<CanvasGroup>() is { Enabled: true } || branch.Get<CachedUiLayer>() is { Enabled: true };

        // a fading layer is painted on a single texture, except for groups that fade by themselves or are invisible
        if (branch.Get<CanvasGroup>() is { Enabled: true } group)
            return IsHalfTransparent(group.Alpha) || group.Alpha <= 0;
        return branch.Get<CachedUiLayer>() is { Enabled: true } cachedLayer
            && (cachedLayer.StaysCachedWhileParentFades || cachedLayer.StaysOpaqueWhileParentFades);
    }

    static bool IsHalfTransparent(float alpha) => alpha is > MinVisibleAlpha and < 1 - MinVisibleAlpha;

    /// <summary>Draws an object with everything below it on textures of its own.</summary>
    /// <param name="parentAlpha">The alpha of everything that contains the object.</param>
    /// <param name="screenClip">The area of the screen in which the object is visible; null if it isn't cut off.</param>
    /// <param name="canvasPixelsPerUnit">The resolution of the canvas. An enlarged object needs a higher one.</param>
    void DrawLayer(SceneObject root, float parentAlpha, Box2? screenClip, float canvasPixelsPerUnit)
    {
        var alpha = GetLayerAlpha(root, parentAlpha);
        if (alpha <= MinVisibleAlpha || screenClip is { IsEmpty: true })
            return;

        var cache = GetOrAddTextureCache(root);
        var wasDrawnInLastFrame = cache.LastUsedUiFrameNumber == uiFrameNumber - 1 && cache.QuadCount > 0;
        var keepsLastPicture = wasDrawnInLastFrame && root.Get<CachedUiLayer>() is { Enabled: true, KeepsLastPicture: true };
        cache.LastUsedUiFrameNumber = uiFrameNumber;

        var firstQuad = drawnQuads.Count;
        if (keepsLastPicture)
            DrawLastPicture(root, cache, alpha, screenClip);
        else
            DrawCurrentPicture(root, cache, alpha, screenClip, canvasPixelsPerUnit);

        // DrawLastPicture needs these values in the next frame
        cache.FirstQuad = firstQuad;
        cache.QuadCount = drawnQuads.Count - firstQuad;
        cache.RootToScreen = Flatten(root.LocalToWorld);
        cache.Alpha = alpha;
    }

    /// <summary>Returns the alpha with which an object is drawn.</summary>
    /// <param name="parentAlpha">The alpha of everything that contains the object.</param>
    static float GetLayerAlpha(SceneObject root, float parentAlpha)
    {
        var alpha = parentAlpha;
        var isParentVisible = parentAlpha > MinVisibleAlpha;
        if (isParentVisible && root.Get<CachedUiLayer>() is { Enabled: true, StaysOpaqueWhileParentFades: true })
            alpha = 1;
        if (root.Get<CanvasGroup>() is { Enabled: true } group)
            alpha *= group.Alpha;
        return alpha;
    }

    /// <summary>Draws a layer as in the last frame, but with its current position, scale and alpha.</summary>
    void DrawLastPicture(SceneObject root, LayerTextureCache cache, float alpha, Box2? screenClip)
    {
        hasKeptPicture = true;
        if (!Matrix3x2.Invert(cache.RootToScreen, out var screenToRoot))
            return;

        var movement = screenToRoot * Flatten(root.LocalToWorld);
        var alphaChange = alpha / cache.Alpha;
        for (var index = cache.FirstQuad; index < cache.FirstQuad + cache.QuadCount; index++)
        {
            var (quad, clip) = previousQuads[index];
            var movedQuad = quad with { ToScreen = quad.ToScreen * movement, Tint = MultiplyAlpha(quad.Tint, alphaChange) };

            // the area in which the quad was visible moves with the layer. Masks around the layer can cut off more of it now
            var visibleArea = screenClip;
            if (clip is { } previousClip)
            {
                var movedClip = GetBounds(previousClip, movement);
                visibleArea = screenClip?.Intersect(movedClip) ?? movedClip;
            }

            drawnQuads.Add(new ClippedQuad(movedQuad, visibleArea));
        }
    }

    /// <summary>Draws a layer, and paints what has changed in it.</summary>
    void DrawCurrentPicture(SceneObject root, LayerTextureCache cache, float alpha, Box2? screenClip, float canvasPixelsPerUnit)
    {
        cache.UsedBatchCount = 0;
        var screenPixelsPerUnit = root.WorldScale.X;
        var enlargement = screenPixelsPerUnit / canvasPixelsPerUnit;
        cache.PixelsPerUnit = canvasPixelsPerUnit * RoundEnlargement(enlargement);

        // masks inside the layer make the ScreenClip smaller later
        var layer = new LayerState(
            cache, root, canvasPixelsPerUnit, alpha, LayerClip: screenClip, ScreenClip: screenClip, IsFading: IsHalfTransparent(alpha));
        AddBranch(root, layer, Matrix3x2.Identity, clip: null);
        FinishBatch(layer);
        cache.ReleaseUnusedBatches();
    }

    LayerTextureCache GetOrAddTextureCache(SceneObject root)
    {
        if (layers.TryGetValue(root, out var knownCache))
            return knownCache;

        var cache = new LayerTextureCache();
        layers[root] = cache;
        return cache;
    }

    /// <summary>Returns the factor by which an enlarged layer is painted larger, so that it isn't blurred. The factor changes in steps, because a
    /// growing layer would otherwise be painted again in every frame.</summary>
    static float RoundEnlargement(float enlargement)
    {
        if (enlargement <= 1.1f)
            return 1;

        var roundedUpToQuarter = MathF.Ceiling(enlargement * 4) / 4;
        return MathF.Min(roundedUpToQuarter, 1.5f);
    }

    /// <summary>Adds the graphics of an object, and of everything below it, to a layer. Objects that have textures of their own are drawn between
    /// them.</summary>
    /// <param name="toLayer">The matrix from the object to the layer.</param>
    /// <param name="clip">The area of the layer in which the object is visible; null if it isn't cut off.</param>
    void AddBranch(SceneObject sceneObject, in LayerState layer, in Matrix3x2 toLayer, Box2? clip)
    {
        if (sceneObject.Rect is not { } rect)
            return;

        ClipMask? mask = null;
        foreach (var component in sceneObject.ComponentList)
        {
            if (component is ClipMask { Enabled: true } enabledMask)
                mask = enabledMask;
            if (component is Graphic { Enabled: true } graphic)
                AddGraphic(graphic, rect, layer, toLayer, clip);
        }

        if (mask is null)
        {
            AddChildren(sceneObject, layer, toLayer, clip);
            return;
        }

        // cuts off child objects that are painted on the textures of the layer
        var maskInLayer = GetBounds(rect.LocalBounds.Grow(mask.UnclippedMargin), toLayer);
        var childClip = clip?.Intersect(maskInLayer) ?? maskInLayer;

        // cuts off child objects that have textures of their own
        var maskOnScreen = rect.WorldBounds.Grow(mask.UnclippedMargin * rect.Object.WorldScale.X);
        var childLayer = layer with { ScreenClip = layer.ScreenClip?.Intersect(maskOnScreen) ?? maskOnScreen };
        AddChildren(sceneObject, childLayer, toLayer, childClip);
    }

    /// <summary>Adds everything below an object to a layer, or draws it on textures of its own.</summary>
    /// <param name="toLayer">The matrix from the object to the layer.</param>
    /// <param name="clip">The area of the layer in which the child objects are visible; null if they aren't cut off.</param>
    void AddChildren(SceneObject sceneObject, in LayerState layer, in Matrix3x2 toLayer, Box2? clip)
    {
        foreach (var child in sceneObject.ChildList)
        {
            // a canvas inside another one is drawn separately, because it can be above other canvases
            if (!child.IsActiveSelf || child.Get<Canvas>() is not null)
                continue;

            if (HasOwnTextures(child, layer))
            {
                // what was added before the child is drawn below it, and what follows above it
                FinishBatch(layer);
                DrawLayer(child, layer.Alpha, layer.ScreenClip, layer.CanvasPixelsPerUnit);
            }
            else
                AddBranch(child, layer, GetLocalMatrix(child) * toLayer, clip);
        }
    }

    /// <summary>Returns the matrix from an object to its parent.</summary>
    static Matrix3x2 GetLocalMatrix(SceneObject child)
    {
        var position = child.LocalPosition;
        var scale = child.LocalScale;
        var rotation = child.LocalRotation;
        if (rotation.IsIdentity)
            return new Matrix3x2(scale.X, 0, 0, scale.Y, position.X, position.Y);

        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation);
        return new Matrix3x2(matrix.M11, matrix.M12, matrix.M21, matrix.M22, position.X, position.Y);
    }

    /// <summary>Adds a graphic to the current batch of a layer, unless it isn't visible.</summary>
    /// <param name="toLayer">The matrix from the graphic to the layer.</param>
    /// <param name="clip">The area of the layer in which the masks leave it visible; null if there are none.</param>
    void AddGraphic(Graphic graphic, AnchoredRect rect, in LayerState layer, in Matrix3x2 toLayer, Box2? clip)
    {
        if (graphic is TextureImage textureImage)
        {
            AddTextureImage(textureImage, rect, layer);
            return;
        }

        if (graphic.IsInvisible)
            return;

        if (!graphic.IsCutByMasks)
            clip = null;

        var bounds = GetBounds(rect.LocalBounds.Grow(graphic.PaintMarginOutsideRect), toLayer);
        if (bounds.IsEmpty || !MustBePainted(bounds, clip, layer))
            return;

        currentBatch ??= layer.Cache.UseNextBatch(pictures);
        currentBatch.Graphics.Add(new UiGraphicsBatch.PaintedGraphic(graphic, graphic.PaintVersion, toLayer, rect.Size, bounds, clip));
    }

    /// <summary>Returns false if an area of a layer is cut off by the masks, or must be left out because it would make the layer's texture too large.</summary>
    bool MustBePainted(in Box2 bounds, Box2? clip, in LayerState layer)
    {
        var visibleBounds = bounds;
        if (clip is { } clipArea)
        {
            if (!clipArea.Overlaps(bounds))
                return false;

            visibleBounds = bounds.Intersect(clipArea);
        }

        // objects very far from the middle of the layer are there because of a mistake
        if (!IsNearMiddle(visibleBounds))
            return false;

        // while a layer fades, all its objects are painted on a single texture, which mustn't also contain those outside the screen
        return !layer.IsFading || IsNearScreen(bounds, layer);
    }

    /// <summary>Draws a texture directly, above everything that was added before. It may change in each frame, so it isn't copied to the texture of its
    /// layer.</summary>
    void AddTextureImage(TextureImage image, AnchoredRect rect, in LayerState layer)
    {
        FinishBatch(layer);
        if (image.Texture is null)
            return;

        var colour = MultiplyAlpha(image.Tint, layer.Alpha);
        var quad = new TexturedQuad(image.Texture, rect.LocalBounds, Flatten(rect.Object.LocalToWorld), colour);
        drawnQuads.Add(new ClippedQuad(quad, layer.ScreenClip));
    }

    /// <summary>Returns false if a part of an area is very far from the middle of its layer, or if its position isn't a number.</summary>
    static bool IsNearMiddle(in Box2 area)
    {
        var farthest = Vector2.Max(Vector2.Abs(area.Min), Vector2.Abs(area.Max));
        return farthest.X < MaxDistance && farthest.Y < MaxDistance;
    }

    /// <summary>Returns true if an area of a layer is on the screen or close to its edges.</summary>
    bool IsNearScreen(in Box2 area, in LayerState layer)
    {
        var areaOnScreen = GetBounds(area, Flatten(layer.Root.LocalToWorld));
        var margin = Screen.Size / 8;
        return areaOnScreen.Overlaps(Screen.Grow(margin));
    }

    /// <summary>Paints the graphics that were collected since the last call on one texture, and draws this texture on top of all previous ones.</summary>
    void FinishBatch(in LayerState layer)
    {
        if (currentBatch is not { } batch)
            return;

        currentBatch = null;
        var place = FindPlace(batch, layer);
        if (place == BatchPlace.InView)
        {
            batch.Paint(device!, layer.Cache.PixelsPerUnit);
            if (batch.Texture is not null)
                DrawBatch(batch, batch.Texture, layer);
        }
        else if (place == BatchPlace.NearView)
            PaintAhead(batch, layer.Cache.PixelsPerUnit);

        // the next frame collects the graphics again
        batch.Graphics.Clear();
    }

    BatchPlace FindPlace(UiGraphicsBatch batch, in LayerState layer)
    {
        // a batch that covers nothing must be painted, because this releases its old texture
        if (batch.GraphicsBoundsInUiUnits is not { } bounds)
            return BatchPlace.InView;

        var visibleArea = layer.LayerClip ?? Screen;
        var boundsOnScreen = GetBounds(bounds, Flatten(layer.Root.LocalToWorld));
        if (boundsOnScreen.Overlaps(visibleArea))
            return BatchPlace.InView;

        var areaNearView = visibleArea.Grow(visibleArea.Size * ScreensAhead);
        return boundsOnScreen.Overlaps(areaNearView) ? BatchPlace.NearView : BatchPlace.FarAway;
    }

    /// <summary>Draws the texture of a batch on top of everything that was added before.</summary>
    void DrawBatch(UiGraphicsBatch batch, ITexture texture, in LayerState layer)
    {
        var pixelsToScreen = Matrix3x2.CreateScale(1 / layer.Cache.PixelsPerUnit) * Flatten(layer.Root.LocalToWorld);

        // a layer that isn't scaled is placed on whole pixels, so that letters stay sharp
        if (OnlyMoves(pixelsToScreen))
        {
            var position = pixelsToScreen.Translation;
            pixelsToScreen = Matrix3x2.CreateTranslation(MathF.Round(position.X), MathF.Round(position.Y));
        }

        var quad = new TexturedQuad(texture, batch.CoveredLayerAreaInPixels, pixelsToScreen, MultiplyAlpha(Colour.White, layer.Alpha));
        drawnQuads.Add(new ClippedQuad(quad, layer.LayerClip));
    }

    /// <summary>Returns true if a matrix neither scales nor rotates.</summary>
    static bool OnlyMoves(in Matrix3x2 matrix) =>
        MathF.Abs(matrix.M11 - 1) + MathF.Abs(matrix.M22 - 1) + MathF.Abs(matrix.M12) + MathF.Abs(matrix.M21) < 0.001f;

    /// <summary>Paints a batch that isn't visible yet, so that it can be shown at once later. Only a few batches are painted in each frame, because painting
    /// all of them would take too long.</summary>
    void PaintAhead(UiGraphicsBatch batch, float pixelsPerUnit)
    {
        if (batch.IsPainted(pixelsPerUnit))
            return;

        if (bytesPaintedAhead >= MaxBytesAhead)
        {
            hasPostponedBatches = true;
            return;
        }

        batch.Paint(device!, pixelsPerUnit);
        bytesPaintedAhead += batch.BitmapByteSize;
    }

    static Colour MultiplyAlpha(Colour tint, float alpha) => tint.WithAlpha(tint.A * alpha);

    /// <summary>Removes the depth from a matrix, because the interface is flat.</summary>
    static Matrix3x2 Flatten(in Matrix4x4 matrix) => new(matrix.M11, matrix.M12, matrix.M21, matrix.M22, matrix.M41, matrix.M42);

    /// <summary>Returns the smallest upright rectangle around an area that a matrix has moved, scaled and rotated.</summary>
    static Box2 GetBounds(in Box2 area, in Matrix3x2 matrix)
    {
        var lowerLeft = Vector2.Transform(area.Min, matrix);
        var upperRight = Vector2.Transform(area.Max, matrix);

        // without a rotation, two opposite corners are enough
        if (matrix.M12 == 0 && matrix.M21 == 0)
            return new Box2(Vector2.Min(lowerLeft, upperRight), Vector2.Max(lowerLeft, upperRight));

        var upperLeft = Vector2.Transform(new(area.Min.X, area.Max.Y), matrix);
        var lowerRight = Vector2.Transform(new(area.Max.X, area.Min.Y), matrix);
        var min = Vector2.Min(Vector2.Min(lowerLeft, upperRight), Vector2.Min(upperLeft, lowerRight));
        var max = Vector2.Max(Vector2.Max(lowerLeft, upperRight), Vector2.Max(upperLeft, lowerRight));
        return new Box2(min, max);
    }

    /// <summary>Where the graphics of a batch are.</summary>
    enum BatchPlace
    {
        InView,

        /// <summary>So close to the visible area that a single swipe can scroll them there, such as the rest of a long list.</summary>
        NearView,
        FarAway,
    }

    /// <summary>The textures of one interface layer, in the order in which they are drawn.</summary>
    sealed class LayerTextureCache : IDisposable
    {
        public readonly List<UiGraphicsBatch> Batches = [];

        /// <summary>How many of the batches the current frame has used so far.</summary>
        public int UsedBatchCount;

        /// <summary>The last frame in which the layer was visible.</summary>
        public int LastUsedUiFrameNumber;

        /// <summary>Where <see cref="drawnQuads"/> contained the layer, with everything below it, in that frame.</summary>
        public int FirstQuad, QuadCount;

        /// <summary>The position and the scale of the layer in that frame.</summary>
        public Matrix3x2 RootToScreen;

        /// <summary>The alpha of the layer in that frame.</summary>
        public float Alpha;

        /// <summary>The resolution of the textures, in pixels per interface unit.</summary>
        public float PixelsPerUnit;

        public long ByteSize
        {
            get
            {
                var size = 0L;
                foreach (var batch in Batches)
                    size += batch.BitmapByteSize;
                return size;
            }
        }

        /// <summary>Returns the batch after the one that was used last. In this way, each batch keeps its graphics if the layer doesn't change.</summary>
        public UiGraphicsBatch UseNextBatch(PictureCache pictures)
        {
            if (UsedBatchCount == Batches.Count)
                Batches.Add(new UiGraphicsBatch(pictures));
            return Batches[UsedBatchCount++];
        }

        /// <summary>Releases the batches that an earlier frame needed, but not the current one.</summary>
        public void ReleaseUnusedBatches()
        {
            for (var index = Batches.Count - 1; index >= UsedBatchCount; index--)
            {
                Batches[index].Dispose();
                Batches.RemoveAt(index);
            }
        }

        public void Dispose() => Batches.ForEach(static batch => batch.Dispose());
    }

    /// <summary>An interface layer whose objects are being collected for drawing.</summary>
    /// <param name="Root">The object that the layer draws, with everything below it.</param>
    /// <param name="CanvasPixelsPerUnit">The resolution of the canvas. The textures can have a higher one, which is in the cache.</param>
    /// <param name="LayerClip">The area of the screen outside which the layer's own textures are cut off; null if they aren't cut off.</param>
    /// <param name="ScreenClip">The same for objects in the layer that have textures of their own. A <see cref="ClipMask"/> in the layer makes this area
    /// smaller.</param>
    /// <param name="IsFading">True if the layer is half transparent. It must then be a single picture, because several parts would show through each
    /// other.</param>
    readonly record struct LayerState(LayerTextureCache Cache, SceneObject Root,
        float CanvasPixelsPerUnit, float Alpha, Box2? LayerClip, Box2? ScreenClip, bool IsFading);

    /// <summary>A texture on the screen, which is visible only inside an area.</summary>
    readonly record struct ClippedQuad(TexturedQuad Quad, Box2? Clip);
}
