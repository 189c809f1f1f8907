namespace Vantor.UI;

/// <summary>A rival has shown the player the door. He can buy his way back while the time runs.</summary>
public partial class PlayerKickedView : Component
{
    const string EXTRA_INFO = "BotKickRetry", RETRY_KEY = "generic_retry";
    const float FlySeconds = 0.6f, ShakeSeconds = 0.5f, Jolt = 34;

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplayScriptable = new();
    public AddressableScriptableReference<SettingsBidderBotScriptable> bidderBotScriptable = new();
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptable = new();
    public List<GameProductBuyButton> buyButtons = [];
    public Text timeText = null!;
    public Image timeRing = null!;
    public UIPage uiPage = null!;
    public ClassicAuctionGameplayView gameplayView = null!;

    /// <summary>Flies from the rival's portrait at the player.</summary>
    public SceneObject boot = null!;

    readonly Listeners listeners = new();
    float remaining;
    bool isLoading;

    RuntimeGameplayData Gameplay => runtimeGameplayScriptable.Value.Data;

    BotPowerUpData Kick => bidderBotScriptable.Value.Data.powerUps.kick;

    protected override void OnCreated() => listeners
        .Add<OnBotUsedKick>(e => StartRoutine(FlyAtPlayer(e.bidderIndex)))
        .Add<TriggerLoadingUI>(e => isLoading = e.doShow);

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Gameplay.seeingPlayerKickedView = false;
    }

    IEnumerator FlyAtPlayer(int bidder)
    {
        Gameplay.seeingPlayerKickedView = true;
        boot.SetActive(true);
        boot.Position = gameplayView.GetBidderGameObject(bidder).Position;
        boot.LocalScale = new(0.4f);
        boot.TweenScale(new(3.4f), FlySeconds, Ease.QuadIn);
        boot.TweenRotation(Maths.FromAngles(new(0, 0, -60)), FlySeconds, Ease.QuadIn);
        yield return boot.TweenPosition(Object.Position, FlySeconds, Ease.QuadIn);
        HelperCore.TriggerAudio(AudioList.AUCTION_POWER_UP_KICK);
        boot.SetActive(false);
        boot.LocalAngles = default;
        gameplayView.Object.TweenShake(ShakeSeconds, new(Jolt, Jolt, 0), 18);
        yield return new WaitSeconds(ShakeSeconds);
        Fill();
        uiPage.DoPageOpen();
    }

    public void Fill()
    {
        foreach (var (index, button) in buyButtons.Index())
        {
            button.Object.SetActive(index < Kick.retryGameProductIds.Count);
            if (index < Kick.retryGameProductIds.Count)
                button.Fill(Kick.retryGameProductIds[index], OnBoughtRetry, EXTRA_INFO, StringTables.Get(Texts.Base, RETRY_KEY));
        }
        remaining = Kick.secondsToBuy;
    }

    /// <summary>Time stands still while the player is busy elsewhere.</summary>
    protected override void OnStep()
    {
        if (!uiPage.isPageEnabled || isLoading || runtimePagesScriptable.Value.Data is { HasPopupOpen: true } or { currentPage: not AuctionPages.Auction })
            return;
        var before = (int)MathF.Ceiling(remaining);
        remaining -= World.Time.Delta;
        timeRing.Fill = Math.Clamp(remaining / Kick.secondsToBuy, 0, 1);
        var seconds = (int)MathF.Ceiling(remaining);
        if (seconds != before || timeText.Content.Length == 0)
            timeText.Content = seconds.ToString(CultureInfo.InvariantCulture);
        if (remaining <= 0)
            OnTimerEnded();
    }

    void OnBoughtRetry()
    {
        Gameplay.usedKickRetry = true;
        Close();
    }

    public void OnTimerEnded()
    {
        Gameplay.bidderPlayer?.SetKicked(true);
        gameplayView.Pass();
        Close();
    }

    void Close()
    {
        uiPage.DoPageClose();
        Gameplay.seeingPlayerKickedView = false;
        Send(new OnPlayerKickedViewClosed());
        World.Scenes.Find<ClassicAuctionGameplayController>()?.CheckPageAndPopups();
    }
}
