namespace Vantor;

/// <summary>Makes gains visible: icons fly from where something was earned to its balance at the top, which then counts up.</summary>
public class RewardsController : Component
{
    /// <summary>Above the pages and popups of the city, below the screens of the start.</summary>
    const int Order = 110;

    /// <summary>Units between amounts that rise at the same time.</summary>
    const float LineHeight = 46;

    static readonly Template<ParticlesBurstAndFollow> bursts = new("burst", static parent => parent.IconBurst());
    static readonly Colour amountColour = new(1, 235 / 255f, 4 / 255f);

    /// <summary>Heard when the first icon lands.</summary>
    public PlayAudioData moveSound = new() { audioClip = AudioList.GENERIC_COLLECT };

    readonly Listeners listeners = new();
    SceneObject fxContainer = null!;
    int amountParticlesRunning;

    protected override void OnCreated()
    {
        Containers.Get<RuntimeGameUpdateResponseFeedback>().ResetScriptable();
        fxContainer = Canvas.Create("rewards", Order, Object).Object;
    }

    protected override void OnEnabled() => listeners
        .Add<TriggerRewardEvent>(e => CreateRewardParticles(e.triggerRewardsData))
        .Add<TriggerGameUpdateUpdatableValueEvent>(DoGameUpdateTriggerReward);

    protected override void OnDisabled() => listeners.RemoveAll();

    void DoGameUpdateTriggerReward(TriggerGameUpdateUpdatableValueEvent e)
    {
        if (!Containers.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateParticleFeedback)
            CreateRewardParticles([.. e.rewardsValueData.Where(static reward => reward.value > 0).Select(static reward => new ParticleRewardData(reward))]);
    }

    void CreateRewardParticles(List<ParticleRewardData> rewards)
    {
        foreach (var particle in rewards)
            if (particle.rewardValueData.value < 0)
                DoUpdateUpdatable(particle);
            else
                CreateRewardParticle(particle);
    }

    void CreateRewardParticle(ParticleRewardData particle)
    {
        var reward = particle.rewardValueData;
        if (Icons.Get(reward.rewardSubType.ToString().ToLowerInvariant()) is not { } icon || GetTargetPosition(particle) is not { } target)
            return;
        amountParticlesRunning++;
        var start = particle.startPosition ?? new(World.Input.Pointer, 0);
        var burst = bursts.Take(fxContainer);
        burst.Object.Position = start;
        burst.Initialize(icon, new(target, 0), 0, GetAmount(reward, burst.GetMaxIcons()), () => EndParticleMovement(particle), doDespawn: true);
        if (!particle.showText)
            return;
        // towards the middle, where there is room for all
        var away = start.Y > World.Ui.ScreenSize.Y / 2 ? -LineHeight : LineHeight;
        UI.Kit.Effects.RisingWords.Take(fxContainer).InitializeAndPlay(
            $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} +{HelperConvertAndFormat.FormatNumber(reward.value)}",
            start + new Vector3(0, amountParticlesRunning * away * fxContainer.WorldScale.Y, 0), amountColour);
    }

    /// <summary>The currency's place in the top bar; what has none there flies to the middle of the upper edge.</summary>
    Vector2? GetTargetPosition(ParticleRewardData particle)
    {
        if (particle.forceUseEndPosition)
            return particle.endPosition;
        var entries = Containers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        return entries.TryGetValue(particle.rewardValueData.rewardSubType, out var entry) && !entry.gameObject.IsDestroyed
            ? new(entry.gameObject.Position.X, entry.gameObject.Position.Y)
            : particle.endPosition ?? World.Ui.ScreenSize * new Vector2(0.5f, 1);
    }

    /// <summary>How many icons stand for an amount: all of what comes in ones, a few of what comes in hundreds.</summary>
    public static int GetAmount(RewardValueData reward, int maxIcons) => reward switch
    {
        { rewardType: not (EnumType.STATUS or EnumType.CURRENCY) } or { rewardSubType: CurrencyType.HC or CurrencyType.TOOL or CurrencyType.BRICK } => Math.Clamp(reward.value, 1, maxIcons),
        { value: > 1000 } => 12,
        { value: > 300 } => 7,
        { value: 1 } => 1,
        _ => 3,
    };

    void EndParticleMovement(ParticleRewardData particle)
    {
        Send(new TriggerAudio(moveSound));
        DoUpdateUpdatable(particle);
        if (--amountParticlesRunning == 0)
            Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    static void DoUpdateUpdatable(ParticleRewardData particle)
    {
        if (particle.callbackUpdatable is { } callback)
            callback(particle.rewardValueData);
        else
            Send(new TriggerUpdateTypeRewardUpdatable(particle.rewardValueData));
    }

    /// <summary>Icons that are still flying when the city closes have nobody to tell.</summary>
    static void Send(GameEvent gameEvent) => EventManager.InstanceOrNone?.DispatchEvent(gameEvent);
}
