namespace Vantor;

/// <summary>The kiosk in the city, with its newspaper and its surveys.</summary>
public sealed class KioskFeature : IFeature
{
    const int AfterNewSeasons = 70;

    public void AddTo(World world)
    {
        world.Slot<OutsideServices>().Surveys = QuizView.Open;
        CitySystems.Add<KioskPlace>(world);
        ScenePages.Add(world, new(PopupNews.PageName, PopupNews.Build) { IsPopup = true, HearsEvents = true, Queue = (QueueKind.Unasked, AfterNewSeasons) });
        ScenePages.Add(world, new(PopUpSurvey.PageName, PopUpSurvey.Build) { IsPopup = true, KeepsTopBar = true, HearsEvents = true });
    }
}

/// <summary>Adds the kiosk to the city each time the city is created.</summary>
public sealed class KioskPlace : Component
{
    protected override void OnCreated() => Kiosk.Build(Object.Get<CitySkinSystem>()!.defaultCity);
}
