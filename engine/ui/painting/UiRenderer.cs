namespace Engine;

/// <summary>Draws the interface. Its graphics are painted on textures, which are reused in each frame until something changes.</summary>
public sealed class UiRenderer(Ui ui)
{
    const int MaxUnseenChanges = 600;

    /// <summary>Textures of layers that aren't visible any more are kept for later use. The layers that disappeared first are released only if the textures of
    /// the other hidden layers need more bytes than this.</summary>
    const long MaxUnseenBytes = 12 << 20;

    /// <summary>How many bytes of textures outside the view are painted in one frame. More textures have to wait for the next frames.</summary>
    const long MaxBytesAhead = 256 << 10;

    /// <summary>Textures outside the visible area are painted in advance up to this distance, in multiples of that area's size. A single swipe can scroll that
    /// far.</summary>
    const float ScreensAhead = 3;

    /// <summary>Parts of a layer that are farther than this from its middle, in units, aren't drawn.</summary>
    const float MaxDistance = 16_384;

    readonly Dictionary<SceneObject, LayerTextureCache> layers = [];
    readonly PictureCache pictures = new();
    readonly List<ClippedQuad> drawnQuads = [];
    readonly List<SceneObject> unusedLayers = [];
    IQuadRenderer? device;

    Box2 Screen => new(Vector2.Zero, ui.ScreenSizeInPixels);

    UiGraphicsBatch? currentBatch;
    int drawnChanges = -1;
    int uiFrameNumber;

    long bytesPaintedAhead;
    bool hasBatchesToPaint;

    public void Draw(IQuadRenderer target)
    {
        if (drawnChanges != ui.AppearanceChangeCount || device != target)
            Compose(target);
        Box2? clip = null;
        foreach (var (quad, inside) in drawnQuads)
        {
            if (inside != clip)
                target.SetClip(clip = inside);
            target.Draw(quad);
        }
        if (clip is not null)
            target.SetClip(null);
    }

    void Compose(IQuadRenderer target)
    {
        if (device != target)
            ReleaseTextures();
        device = target;
        drawnChanges = ui.AppearanceChangeCount;
        uiFrameNumber++;
        bytesPaintedAhead = 0;
        hasBatchesToPaint = false;
        drawnQuads.Clear();
        for (var index = 0; index < ui.Canvases.Count; index++)
            DrawLayer(ui.Canvases[index].Object, GetParentAlpha(ui.Canvases[index].Object), null, ui.Canvases[index].PixelsPerUnit);
        ReleaseUnseenLayers();
        if (hasBatchesToPaint)
            drawnChanges = -1; // the next picture paints on
    }

    /// <summary>Releases all textures. They are painted again when the interface is drawn next.</summary>
    public void ReleaseTextures()
    {
        foreach (var layer in layers.Values)
            layer.Dispose();
        layers.Clear();
        pictures.Dispose();
        drawnQuads.Clear();
        drawnChanges = -1;
    }

    void ReleaseUnseenLayers()
    {
        // adds up the memory of all hidden layers, and of those that were hidden first; the parts of a window, for example, are hidden in the same frame
        var size = 0L;
        var oldest = uiFrameNumber;
        var ofOldest = 0L;
        foreach (var (root, layer) in layers)
            if (root.IsDestroyed || layer.LastUsedUiFrameNumber < uiFrameNumber - MaxUnseenChanges)
                unusedLayers.Add(root);
            else if (layer.LastUsedUiFrameNumber < uiFrameNumber)
            {
                var own = layer.ByteSize;
                size += own;
                if (layer.LastUsedUiFrameNumber < oldest)
                {
                    oldest = layer.LastUsedUiFrameNumber;
                    ofOldest = 0;
                }

                if (layer.LastUsedUiFrameNumber == oldest)
                    ofOldest += own;
            }

        // releases the layers that were hidden first, unless the other hidden layers need less than the allowed memory
        if (size - ofOldest > MaxUnseenBytes)
            foreach (var (root, layer) in layers)
                if (layer.LastUsedUiFrameNumber == oldest)
                    unusedLayers.Add(root);
        foreach (var root in unusedLayers)
            if (layers.Remove(root, out var layer))
                layer.Dispose();
        unusedLayers.Clear();
    }

    /// <summary>Returns the combined alpha of all groups that contain a canvas. In this way, a canvas inside a page fades with the page.</summary>
    static float GetParentAlpha(SceneObject canvas)
    {
        var alpha = 1f;
        for (var at = canvas.Parent; at is not null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Enabled: true } group)
                alpha *= group.Alpha;
        return alpha;
    }

    /// <summary>Returns true if an object gets textures of its own, instead of being painted on the texture of its layer. While the layer fades, this is true
    /// only for groups that fade too, and for objects with <see cref="CachedUiLayer.StaysCachedWhileParentFades"/>.</summary>
    static bool HasOwnTextures(SceneObject branch, in LayerState layer) => branch.Get<CanvasGroup>() is { Enabled: true } group
        ? !layer.IsFading || IsHalfTransparent(group.Alpha) || group.Alpha <= 0
        : branch.Get<CachedUiLayer>() is { Enabled: true } own && (!layer.IsFading || own.StaysCachedWhileParentFades);

    static bool IsHalfTransparent(float alpha) => alpha is > 0.002f and < 0.998f;

    void DrawLayer(SceneObject root, float alpha, Box2? screenClip, float density)
    {
        if (root.Get<CanvasGroup>() is { Enabled: true } group)
            alpha *= group.Alpha;
        if (alpha <= 0.002f || (screenClip is { } seen && seen.IsEmpty))
            return;

        if (!layers.TryGetValue(root, out var cache))
            layers[root] = cache = new LayerTextureCache();
        cache.UsedBatchCount = 0;
        cache.LastUsedUiFrameNumber = uiFrameNumber;
        cache.PixelsPerUnit = density * GetEnlargement(root.WorldScale.X / density);
        var layer = new LayerState(cache, root, density, alpha, screenClip, screenClip, IsHalfTransparent(alpha));
        AddBranch(root, layer, Matrix3x2.Identity, null);
        FinishBatch(layer);
        for (var index = cache.Batches.Count - 1; index >= cache.UsedBatchCount; index--)
        {
            cache.Batches[index].Dispose();
            cache.Batches.RemoveAt(index);
        }
    }

    /// <summary>Returns the factor by which an enlarged layer is painted larger, so that it isn't blurred. The factor changes in steps, because a
    /// growing layer would otherwise be painted again in every frame.</summary>
    static float GetEnlargement(float scale) => scale <= 1.1f ? 1 : MathF.Min(MathF.Ceiling(scale * 4) / 4, 1.5f);

    void AddBranch(SceneObject sceneObject, in LayerState layer, in Matrix3x2 toLayer, Box2? clip)
    {
        if (sceneObject.Rect is not { } rect)
            return;

        ClipMask? mask = null;
        foreach (var component in sceneObject.ComponentList)
        {
            if (component is ClipMask { Enabled: true } cut)
                mask = cut;
            if (component is Graphic { Enabled: true } graphic)
                AddGraphic(graphic, rect, layer, toLayer, clip);
        }

        var below = layer;
        if (mask is not null)
        {
            var local = GetBounds(rect.LocalBounds.Grow(mask.UnclippedMargin), toLayer);
            clip = clip?.Intersect(local) ?? local;
            var onScreen = rect.WorldBounds.Grow(mask.UnclippedMargin * rect.Object.WorldScale.X);
            below = layer with { ScreenClip = layer.ScreenClip?.Intersect(onScreen) ?? onScreen };
        }

        foreach (var child in sceneObject.ChildList)
        {
            if (!child.IsActiveSelf || child.Get<Canvas>() is not null)
                continue;
            if (HasOwnTextures(child, layer))
            {
                FinishBatch(layer);
                DrawLayer(child, layer.Alpha, below.ScreenClip, layer.PixelsPerUnit);
            }
            else
                AddBranch(child, below, GetLocalMatrix(child) * toLayer, clip);
        }
    }

    static Matrix3x2 GetLocalMatrix(SceneObject child)
    {
        var position = child.LocalPosition;
        var scale = child.LocalScale;
        var turn = child.LocalRotation;
        if (turn.IsIdentity)
            return new Matrix3x2(scale.X, 0, 0, scale.Y, position.X, position.Y);

        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(turn);
        return new Matrix3x2(matrix.M11, matrix.M12, matrix.M21, matrix.M22, position.X, position.Y);
    }

    void AddGraphic(Graphic graphic, AnchoredRect rect, in LayerState layer, in Matrix3x2 toLayer, Box2? clip)
    {
        if (graphic is TextureImage live)
        {
            FinishBatch(layer);
            if (live.Texture is { } texture)
                AddQuad(new TexturedQuad(texture, rect.LocalBounds, Flatten(rect.Object.LocalToWorld), MultiplyAlpha(live.Tint, layer.Alpha)),
                    layer.ScreenClip);
            return;
        }

        if (graphic.IsInvisible)
            return;

        if (!graphic.IsCutByMasks)
            clip = null;
        var bounds = GetBounds(rect.LocalBounds.Grow(graphic.PaintMarginOutsideRect), toLayer);
        if (bounds.IsEmpty || (clip is { } inside && !inside.Overlaps(bounds)))
            return;

        // leaves out objects very far from the middle of the layer: they are there because of a mistake, and would make the texture huge
        var seen = clip is { } cut ? bounds.Intersect(cut) : bounds;
        if (!(Vector2.Max(Vector2.Abs(seen.Min), Vector2.Abs(seen.Max)) is var far && far.X < MaxDistance && far.Y < MaxDistance))
            return;

        // While a layer fades, all its objects are painted on a single texture. Objects outside the screen are left out, because they would make this texture
        // several times as large.
        if (layer.IsFading && !GetBounds(bounds, Flatten(layer.Root.LocalToWorld)).Overlaps(Screen.Grow(Screen.Size / 8)))
            return;

        if (currentBatch is null)
        {
            if (layer.Cache.UsedBatchCount == layer.Cache.Batches.Count)
                layer.Cache.Batches.Add(new UiGraphicsBatch(pictures));
            currentBatch = layer.Cache.Batches[layer.Cache.UsedBatchCount++];
        }

        currentBatch.PaintedGraphics.Add(new UiGraphicsBatch.PaintedGraphic(graphic, graphic.PaintVersion, toLayer, rect.Size, bounds, clip));
    }

    /// <summary>Paints the graphics that were collected since the last call on one texture, and draws this texture on top of all previous ones.</summary>
    void FinishBatch(in LayerState layer)
    {
        if (currentBatch is not { } batch)
            return;

        currentBatch = null;
        var clip = layer.LayerClip ?? Screen;
        if (batch.GraphicsBoundsInUiUnits is { } covered && GetBounds(covered, Flatten(layer.Root.LocalToWorld)) is var onScreen && !onScreen.Overlaps(clip))
        {
            PaintAhead(batch, layer.Cache.PixelsPerUnit, onScreen.Overlaps(clip.Grow(clip.Size * ScreensAhead)));
            return;
        }

        batch.Paint(device!, layer.Cache.PixelsPerUnit);
        if (batch.Texture is not { } texture)
            return;

        var toScreen = Matrix3x2.CreateScale(1 / layer.Cache.PixelsPerUnit) * Flatten(layer.Root.LocalToWorld);

        // a layer that isn't scaled is placed on whole pixels, so that letters stay sharp
        if (MathF.Abs(toScreen.M11 - 1) + MathF.Abs(toScreen.M22 - 1) + MathF.Abs(toScreen.M12) + MathF.Abs(toScreen.M21) < 0.001f)
            toScreen = Matrix3x2.CreateTranslation(MathF.Round(toScreen.M31), MathF.Round(toScreen.M32));
        AddQuad(new TexturedQuad(texture, batch.CoveredLayerAreaInPixels, toScreen, MultiplyAlpha(Colour.White, layer.Alpha)), layer.LayerClip);
    }

    /// <summary>Paints a batch outside the view in advance, such as the rest of a long list. Only a few batches are painted in each frame, because painting
    /// all of them would take too long.</summary>
    void PaintAhead(UiGraphicsBatch batch, float density, bool isNear)
    {
        if (isNear && bytesPaintedAhead < MaxBytesAhead && !batch.IsPainted(density))
        {
            batch.Paint(device!, density);
            bytesPaintedAhead += batch.BitmapByteSize;
        }
        else
        {
            hasBatchesToPaint |= isNear && !batch.IsPainted(density);
            batch.PaintedGraphics.Clear();
        }
    }

    void AddQuad(in TexturedQuad quad, Box2? clip) => drawnQuads.Add(new ClippedQuad(quad, clip));

    static Colour MultiplyAlpha(Colour tint, float alpha) => tint.WithAlpha(tint.A * alpha);

    static Matrix3x2 Flatten(in Matrix4x4 matrix) => new(matrix.M11, matrix.M12, matrix.M21, matrix.M22, matrix.M41, matrix.M42);

    static Box2 GetBounds(in Box2 box, in Matrix3x2 matrix)
    {
        var a = Vector2.Transform(box.Min, matrix);
        var b = Vector2.Transform(box.Max, matrix);
        if (matrix.M12 == 0 && matrix.M21 == 0)
            return new Box2(Vector2.Min(a, b), Vector2.Max(a, b));

        var c = Vector2.Transform(new(box.Min.X, box.Max.Y), matrix);
        var d = Vector2.Transform(new(box.Max.X, box.Min.Y), matrix);
        return new Box2(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }

    /// <summary>The textures of one interface layer, in the order in which they are drawn.</summary>
    sealed class LayerTextureCache : IDisposable
    {
        public readonly List<UiGraphicsBatch> Batches = [];
        public int UsedBatchCount;
        public int LastUsedUiFrameNumber;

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

        public void Dispose() => Batches.ForEach(static batch => batch.Dispose());
    }

    /// <summary>An interface layer whose objects are being collected for drawing.</summary>
    /// <param name="PixelsPerUnit">Pixels per unit of the canvas.</param>
    /// <param name="LayerClip">The area of the screen outside which the layer's own textures are cut off; null if they aren't cut off.</param>
    /// <param name="ScreenClip">The same for objects in the layer that have textures of their own. A <see cref="ClipMask"/> in the layer makes this area
    /// smaller.</param>
    /// <param name="IsFading">True if the layer is half transparent. It must then be a single picture, because several parts would show through each
    /// other.</param>
    readonly record struct LayerState(LayerTextureCache Cache, SceneObject Root,
        float PixelsPerUnit, float Alpha, Box2? LayerClip, Box2? ScreenClip, bool IsFading);

    readonly record struct ClippedQuad(TexturedQuad Quad, Box2? Clip);
}
