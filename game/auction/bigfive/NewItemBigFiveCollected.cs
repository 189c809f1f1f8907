namespace Vantor.UI;

/// <summary>A great find in the dark: silence, then its own light, its story, and the fanfare.</summary>
public partial class NewItemBigFiveCollected : Component
{
    public const string IN_NEW_ITEM_BIGFIVE = "IN_NEW_ITEM_BIGFIVE";

    const float Silence = 1, LightSeconds = 1.4f;

    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> auctionExperienceScriptable = new();
    public Text nameText = null!, longLoreText = null!, experienceText = null!, priceText = null!;
    public LiveModel itemPivot = null!;
    public Graphic glow = null!;
    public CanvasGroup storyGroup = null!;
    public PlayAudioData fullClipSound = new() { audioClip = AudioList.AUCTION_BIG_5_REVEAL }, riseSound = new() { audioClip = AudioList.AUCTION_BIG_5_TRANSITION_REVEAL };

    readonly Listeners listeners = new();
    bool close;

    protected override void OnCreated() => listeners.Add<TriggerCollectBig5Item>(reveal => reveal.coroutine = StartRoutine(Reveal(reveal.itemData)));

    protected override void OnDestroyed() => listeners.RemoveAll();

    IEnumerator Reveal(RuntimeItemData item)
    {
        close = false;
        SetItem(item);
        Send(new TriggerChangePage(IN_NEW_ITEM_BIGFIVE));
        var music = new PlayAudioData { audioClip = AuctionPlaces.Get(gameplayScriptable.Value.Data.sceneId).Music, audioType = AudioType.BGM };
        Send(new TriggerAudio(music, mustStop: true));
        try
        {
            yield return new WaitSeconds(Silence);
            Send(new TriggerAudio(riseSound));
            yield return this.TweenValue(static () => 0f, 1, Light, LightSeconds, Ease.QuadIn);
            Send(new TriggerAudio(fullClipSound));
            yield return this.TweenValue(static () => 0f, 1, share => storyGroup.Alpha = share, 0.5f);
            while (!close)
                yield return null;
        }
        finally
        {
            Send(new TriggerAudio(music));
        }
    }

    void Light(float share)
    {
        glow.Tint = Colour.FromHex("FFE6A8").WithAlpha(share);
        itemPivot.Object.LocalScale = new(0.7f + 0.3f * share);
        itemPivot.Object.Get<LiveImage>()!.Tint = Colour.Lerp(Colour.Black, Colour.White, share);
    }

    public void SetItem(RuntimeItemData item)
    {
        var gameplay = gameplayScriptable.Value.Data;
        nameText.Content = item.GetItemName();
        longLoreText.Content = item.Kind.GetLore(1);
        priceText.Content = HelperConvertAndFormat.FormatNumber(item.price);
        itemPivot.ModelName = item.itemConfigId;
        storyGroup.Alpha = 0;
        Light(0);
        var unit = gameplay.auctionUnitModels.FirstOrDefault();
        var experience = auctionExperienceScriptable.Value.Data.CalculateExperience([[item.Kind]], gameplay.selectedAuction.baseExperience, unit?.GetProfit() ?? 0, powerUpsUsed: 0, gameplay.selectedAuction.gameplayType);
        experienceText.Content = $"+{experience.experience}";
    }

    /// <summary>What comes next takes the page's place.</summary>
    public void Close() => close = true;
}
