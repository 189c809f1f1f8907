namespace Vantor.UI;

/// <summary>The page that presents the item that was won in a big-five auction: first in the dark, then in a cone of light with its story.</summary>
public partial class NewItemBigFiveCollected : Component
{
    public const string IN_NEW_ITEM_BIGFIVE = "IN_NEW_ITEM_BIGFIVE";

    const string EXPERIENCE_FORMAT = "<sprite=7>{0}";
    const float SilenceSeconds = 1, DarkSeconds = 0.1f, LightSeconds = 1.5f, StorySeconds = 0.5f, SwayAngle = 26;

    /// <summary>The largest width that the presented item can have, in metres.</summary>
    const float MaxItemWidth = 0.47f;

    /// <summary>The largest height that the presented item can have, in metres.</summary>
    const float MaxItemHeight = 0.49f;

    /// <summary>The largest height of the item on a square screen while it is visible, in metres. On wider screens, the item can be higher.</summary>
    const float MaxHeightOnSquareScreen = 0.175f;

    /// <summary>How far the item is raised so that it stands on the plinth, in metres.</summary>
    const float FinalRise = 0.17f;

    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> auctionExperienceScriptable = new();
    public UIItemCard uiItemCard = null!;
    public Text longLoreText = null!, storyText = null!, experienceText = null!;

    /// <summary>The object that carries the item during its presentation.</summary>
    public SceneObject itemPivot = null!;
    public PlayAudioData fullClipSound = new() { audioClip = AudioList.AUCTION_BIG_5_REVEAL };

    readonly Listeners listeners = new();
    SceneObject darkStage = null!;
    SceneLighting stageLighting = null!;
    LightCone lightCone = null!;
    ParticleEffect dustParticles = null!;
    CanvasGroup curtain = null!, storyCard = null!;
    RuntimeItemData? runtimeItemData;
    ItemView? itemView;

    /// <summary>The size of the item's model before it is scaled, in metres.</summary>
    Vector3 itemSizes;
    float scale;
    bool close;

    /// <summary>True if the stage and the item's story stay visible after the player has closed the page, until a loading screen covers it.</summary>
    bool keepOpen;

    /// <summary>True once the player has closed the page.</summary>
    bool IsClosed
    {
        get => close;
        set => close = value;
    }

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    PlayAudioData AuctionMusic => new() { audioClip = AuctionPlaces.GetPlace(Gameplay.sceneId).Music, audioType = AudioType.BGM };

    protected override void OnCreated() =>
        // the sender of the event waits for this coroutine
        listeners.Add<TriggerCollectBig5Item>(presentation => presentation.coroutine = StartRoutine(PresentItem(presentation)));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        uiItemCard.Dispose();
    }

    IEnumerator PresentItem(TriggerCollectBig5Item presentation)
    {
        try
        {
            yield return DarkenScreen();
            darkStage.SetActive(true);
            SetItem(presentation.itemData);
            yield return ShowPageUntilClosed(presentation.keepOpen);
        }
        finally
        {
            curtain.Alpha = 0;
            Send(new TriggerAudio(AuctionMusic));
        }
    }

    /// <summary>Darkens the screen, and replaces the music by the sound for the won item.</summary>
    IEnumerator DarkenScreen() => TriggerAudio();

    /// <summary>Stops the music, plays the sound for the won item and darkens the screen.</summary>
    IEnumerator TriggerAudio()
    {
        Send(new TriggerAudio(AuctionMusic, mustStop: true));
        Send(new TriggerAudio(fullClipSound));
        curtain.TweenAlpha(1, SilenceSeconds);
        yield return new WaitSeconds(SilenceSeconds);
    }

    public void SetItem(RuntimeItemData item)
    {
        runtimeItemData = item;
        uiItemCard.Fill(item, hideUnknownPrice: true).Forget();
        FillStory(item);
        ShowGainedExperience();

        // the item is in the dark at first
        SetBrightness(0);
        Fill3dItem().Forget();
    }

    void FillStory(RuntimeItemData item)
    {
        longLoreText.Content = item.Definition.GetLore(storyNumber: 1);

        // the map has already shown the first of the longer stories
        storyText.Content = HelperCore.GetLocalizedLoreBigFive(item.itemConfigId, loreNumber: 2).GetText();
    }

    void ShowGainedExperience()
    {
        // the results page, which usually stores this value, isn't shown after this presentation
        Gameplay.gainedExperience = CalculateExperience();
        experienceText.Content = string.Format(CultureInfo.InvariantCulture, EXPERIENCE_FORMAT, Gameplay.gainedExperience);
    }

    int CalculateExperience()
    {
        var wonUnits = Gameplay.auctionUnitModels.FindAll(static unit => unit.IsOwnedByPlayer());
        var wonItems = wonUnits.ConvertAll(static unit => unit.itemsData.Select(static itemData => itemData.Definition));
        var profit = Gameplay.auctionUnitModels[0].GetProfit();
        return auctionExperienceScriptable.Value.Data.CalculateExperience(wonItems, Gameplay.BaseExperience,
            profit, Gameplay.GetTotalPowerUpsUsed(), Gameplay.selectedAuction.gameplayType).experience;
    }

    /// <summary>Moves the 3D model of the sold item to the stage on which it is presented.</summary>
    async Task Fill3dItem()
    {
        itemView = await FindItemView();
        if (itemView.NullIfDestroyed() is not { } view)
        {
            VtrLogger.LogException($"Could not find item view for {runtimeItemData!.itemConfigId}");
            return;
        }

        view.DisableHighlight();
        PutOnStage(view.Object);
        await HelperCore.WaitAtLeastOneFrame();
        if (!view.IsDestroyed && view.GetCollider() is { } collider)
            EnlargeToStageSize(view.Object, originalSize: collider.WorldBounds.Size);
    }

    /// <summary>Makes the item as large as the stage allows.</summary>
    void EnlargeToStageSize(SceneObject item, Vector3 originalSize)
    {
        itemSizes = originalSize;
        scale = MathF.Min(MaxItemWidth / originalSize.X, MaxItemHeight / originalSize.Y);
        item.LocalScale = new(scale);
    }

    /// <summary>Puts the item on the stage, in its original size and position.</summary>
    void PutOnStage(SceneObject item)
    {
        itemPivot.LocalPosition = Vector3.Zero;
        itemPivot.LocalEulerAngles = Vector3.Zero;
        item.SetParent(itemPivot, keepWorld: false);
        item.LocalPosition = Vector3.Zero;
        item.LocalRotation = Quaternion.Identity;
        item.LocalScale = Vector3.One;
        item.SetActive(true);
    }

    async Task<ItemView?> FindItemView()
    {
        foreach (var unit in Gameplay.auctionUnitModels)
        {
            var itemViews = await unit.itemViews.GetSpawnedItemViewsAsync();
            var itemView = itemViews.Find(view => view.itemData == runtimeItemData);
            if (itemView is not null)
                return itemView;
        }

        return null;
    }

    /// <summary>Opens this page with the won item, and waits until the player closes it.</summary>
    IEnumerator ShowPageUntilClosed(bool keepOpen) => TriggerAnimation(keepOpen);

    /// <summary>Opens this page, starts the animation of the won item, and waits until the player closes the page.</summary>
    /// <param name="keepOpen">True if the stage stays visible afterwards, until a loading screen covers it.</param>
    IEnumerator TriggerAnimation(bool keepOpen)
    {
        this.keepOpen = keepOpen;
        IsClosed = false;
        Send(new TriggerChangePage(IN_NEW_ITEM_BIGFIVE));
        StartRoutine(nameof(ShowItemInLight), ShowItemInLight());
        while (!IsClosed)
            yield return null;
    }

    /// <summary>Makes the light on the item brighter and brighter, and then shows the item's story.</summary>
    IEnumerator ShowItemInLight()
    {
        yield return new WaitSeconds(DarkSeconds);

        // the item gets its final size and position while it is still dark
        FitItemIntoLeftHalf();
        curtain.Alpha = 0;
        dustParticles.Play();

        yield return this.TweenValue(static () => 0f, 1, SetBrightness, LightSeconds, Ease.QuadIn);
        yield return storyCard.TweenAlpha(1, StorySeconds);
        storyCard.CatchesTouches = true;
    }

    void FitItemIntoLeftHalf() => OnAnimationFinished();

    /// <summary>Gives the item its final size and position, so that it fits into the left half of the screen.</summary>
    public void OnAnimationFinished()
    {
        var item = itemView.NullIfDestroyed()?.Object;
        if (item is null)
            return;

        var screenSize = World.Ui.ScreenSizeInPixels;
        var aspectRatio = screenSize.X / screenSize.Y;
        var maxHeight = MaxHeightOnSquareScreen * aspectRatio;
        var originalHeight = itemSizes.Y;
        scale = MathF.Min(scale, maxHeight / originalHeight);
        item.LocalScale = new(scale);
        item.LocalPosition = new(0, FinalRise, 0);
    }

    void SetBrightness(float brightness)
    {
        // even without brightness, a little light from the sky remains
        stageLighting.LightingWhileEnabled = darkStageLighting with
        {
            SunStrength = darkStageLighting.SunStrength * brightness,
            SkyStrength = darkStageLighting.SkyStrength * (0.06f + 0.94f * brightness),
        };
        lightCone.SetBrightness(brightness);

        // hides the story and its button until the item is fully lit
        if (brightness == 0)
        {
            storyCard.Alpha = 0;
            storyCard.CatchesTouches = false;
        }
    }

    /// <summary>Turns the item slowly from side to side.</summary>
    protected override void OnStep()
    {
        if (!darkStage.IsActiveSelf)
            return;

        // the item turns to and fro once in 9 seconds
        var phase = (float)(World.Time.ScaledSeconds * 0.7 % MathF.Tau);
        itemPivot.LocalEulerAngles = new(0, SwayAngle * MathF.Sin(phase), 0);
    }

    public void Close()
    {
        LetExperienceComeFromItem();
        if (keepOpen)
            IsClosed = true;
        else
            Object.SetActive(false);
    }

    /// <summary>The experience would otherwise appear on the button that the player has tapped, and cover its text.</summary>
    void LetExperienceComeFromItem()
    {
        var position = World.Cameras.WorldToScreen(itemPivot.Position + new Vector3(0, FinalRise, 0));
        Send(new TriggerNextRewardScreenPosition(new(position.X, position.Y)));
    }

    /// <summary>Called when this page closes. Ends the presentation of the won item.</summary>
    public void OnPopupClose()
    {
        StopRoutine(nameof(ShowItemInLight));
        uiItemCard.Dispose();

        // if keepOpen is true, the item on its stage and the story stay visible until a loading screen covers them
        darkStage.SetActive(keepOpen);
        if (keepOpen)
            KeepStoryVisible();
        IsClosed = true;
    }

    /// <summary>Keeps the card with the story on the screen when this page closes. Its button no longer reacts.</summary>
    void KeepStoryVisible()
    {
        storyCard.CatchesTouches = false;
        Object.Get<UIPage>()!.transitions = [];
    }
}
