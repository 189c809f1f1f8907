namespace Vantor.UI;

/// <summary>The page that presents the item that was won in a big-five auction: first in the dark, then in a cone of light with its story.</summary>
public partial class NewItemBigFiveCollected : Component
{
    public const string IN_NEW_ITEM_BIGFIVE = "IN_NEW_ITEM_BIGFIVE";

    const string EXPERIENCE_FORMAT = "<sprite=7>{0}";
    const float SilenceSeconds = 1, DarkSeconds = 0.5f, LightSeconds = 1.5f, StorySeconds = 0.5f, SwayAngle = 26;

    /// <summary>The largest width that the presented item can have, in metres.</summary>
    const float MaxItemWidth = 0.47f;

    /// <summary>The largest height that the presented item can have, in metres.</summary>
    const float MaxItemHeight = 0.49f;

    /// <summary>
    /// The largest height of the item while it is visible, in metres. It is multiplied by the aspect ratio of the screen (width divided by height).
    /// </summary>
    const float FinalHeightPerAspect = 0.175f;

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
    Vector3 itemSizes;
    float scale;
    bool close, keepOpen;

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    PlayAudioData AuctionMusic => new() { audioClip = AuctionPlaces.GetPlace(Gameplay.sceneId).Music, audioType = AudioType.BGM };

    protected override void OnCreated() =>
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
            yield return TriggerAudio();
            darkStage.SetActive(true);
            SetItem(presentation.itemData);
            yield return TriggerAnimation(presentation.keepOpen);
        }
        finally
        {
            curtain.Alpha = 0;
            Send(new TriggerAudio(AuctionMusic));
        }
    }

    /// <summary>Stops the music, plays the sound for the won item and darkens the screen.</summary>
    IEnumerator TriggerAudio()
    {
        Send(new TriggerAudio(AuctionMusic, mustStop: true));
        Send(new TriggerAudio(fullClipSound));
        curtain.TweenAlpha(1, SilenceSeconds * 0.7f);
        yield return new WaitSeconds(SilenceSeconds);
    }

    public void SetItem(RuntimeItemData item)
    {
        runtimeItemData = item;
        uiItemCard.Fill(item, hideUnknownPrice: true).Forget();
        longLoreText.Content = item.Definition.GetLore(1);

        // the panel on the map has already shown the first of the two long stories
        storyText.Content = HelperCore.GetLocalizedLoreBigFive(item.itemConfigId, 2).GetText();
        var wonItems = Gameplay.auctionUnitModels.FindAll(static unit => unit.IsOwnedByPlayer())
            .ConvertAll(static unit => unit.itemsData.Select(static itemData => itemData.Definition));
        var experience = auctionExperienceScriptable.Value.Data.CalculateExperience(wonItems, Gameplay.BaseExperience,
            Gameplay.auctionUnitModels[0].GetProfit(), Gameplay.GetTotalPowerUpsUsed(), Gameplay.selectedAuction.gameplayType);

        // sets the gained experience here, because the results page, which usually calculates it, isn't shown after this presentation
        Gameplay.gainedExperience = experience.experience;
        experienceText.Content = string.Format(CultureInfo.InvariantCulture, EXPERIENCE_FORMAT, experience.experience);
        SetBrightness(0);
        Fill3dItem().Forget();
    }

    /// <summary>Moves the 3D model of the sold item to the stage on which it is presented.</summary>
    async Task Fill3dItem()
    {
        itemView = null;
        foreach (var unit in Gameplay.auctionUnitModels)
            itemView = (await unit.itemViews.GetSpawnedItemViewsAsync()).Find(view => view.itemData == runtimeItemData) ?? itemView;
        if (itemView is not { IsDestroyed: false } view)
        {
            VtrLogger.LogException($"Could not find item view for {runtimeItemData!.itemConfigId}");
            return;
        }

        view.DisableHighlight();
        itemPivot.LocalEulerAngles = Vector3.Zero;
        view.Object.SetParent(itemPivot, keepWorld: false);
        view.Object.LocalPosition = Vector3.Zero;
        view.Object.LocalRotation = Quaternion.Identity;
        view.Object.LocalScale = Vector3.One;
        view.Object.SetActive(true);
        await HelperCore.WaitAtLeastOneFrame();
        if (view.IsDestroyed || view.GetCollider() is not { } collider)
            return;

        itemSizes = collider.WorldBounds.Size;
        scale = MathF.Min(MaxItemWidth / itemSizes.X, MaxItemHeight / itemSizes.Y);
        view.Object.LocalScale = new(scale);
    }

    /// <summary>Opens this page, starts the animation of the won item, and waits until the player closes the page.</summary>
    /// <param name="keepOpen">True if the item stays visible afterwards, until a loading screen covers it.</param>
    IEnumerator TriggerAnimation(bool keepOpen)
    {
        this.keepOpen = keepOpen;
        close = false;
        Send(new TriggerChangePage(IN_NEW_ITEM_BIGFIVE));
        StartRoutine(nameof(ShowItemInLight), ShowItemInLight());
        while (!close)
            yield return null;
    }

    IEnumerator ShowItemInLight()
    {
        yield return new WaitSeconds(DarkSeconds);
        OnAnimationFinished();
        curtain.Alpha = 0;
        dustParticles.Play();
        yield return this.TweenValue(static () => 0f, 1, SetBrightness, LightSeconds, Ease.QuadIn);
        yield return storyCard.TweenAlpha(1, StorySeconds);
    }

    /// <summary>Gives the item its final size and position, so that it fits into the left half of the screen.</summary>
    public void OnAnimationFinished()
    {
        if (itemView is not { IsDestroyed: false } view)
            return;

        scale = MathF.Min(scale, World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y * FinalHeightPerAspect / itemSizes.Y);
        view.Object.LocalScale = new(scale);
        view.Object.LocalPosition = new(0, FinalRise, 0);
    }

    void SetBrightness(float brightness)
    {
        stageLighting.LightingWhileEnabled = darkStageLighting with
        {
            SunStrength = darkStageLighting.SunStrength * brightness,
            SkyStrength = darkStageLighting.SkyStrength * (0.06f + 0.94f * brightness),
        };
        lightCone.SetBrightness(brightness);
        if (brightness == 0)
            storyCard.Alpha = 0;
    }

    protected override void OnStep()
    {
        if (darkStage.IsActiveSelf)
            itemPivot.LocalEulerAngles = new(0, SwayAngle * MathF.Sin((float)(World.Time.ScaledSeconds * 0.7 % MathF.Tau)), 0);
    }

    public void Close()
    {
        if (keepOpen)
            close = true;
        else
            Object.SetActive(false);
    }

    /// <summary>Stops the animation of the won item when this page closes.</summary>
    public void OnPopupClose()
    {
        StopRoutine(nameof(ShowItemInLight));
        uiItemCard.Dispose();

        // if keepOpen is true, the dark stage with the won item stays visible until a loading screen covers it
        darkStage.SetActive(keepOpen);
        close = true;
    }
}
