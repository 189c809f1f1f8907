using Vantor.App;

namespace Vantor.Tutorial;

sealed class GuideWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("guide", static async () =>
        {
            await Wait.Seconds(0.5f);
            new TriggerObjectEffect(new TargetObjectSettingsData
            {
                target = new LocalTarget { target = World.Current.Scenes.FindObject("to the auctions") },
                effectSettings =
                [
                    new FocusEffectSettings { size = new(2) },
                    new HandEffectSettings(),
                    new ActionBalloonEffectSettings { dialogueText = new(Texts.Auction, "inspect_hint") },
                ],
            }).DispatchEvent();
            await Wait.Seconds(1);
        }),
    ];
}
