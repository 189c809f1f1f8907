namespace Vantor;

/// <summary>Daniel's kiosk on the square, and the newspaper that he sells there.</summary>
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

/// <summary>Puts the kiosk on the square whenever the city is built.</summary>
public sealed class KioskPlace : Component
{
    protected override void OnCreated() => Kiosk.Build(Object.Get<CitySkinSystem>()!.defaultCity);
}
