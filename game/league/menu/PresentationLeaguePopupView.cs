using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>Presents a new group: the hall gets dark and the five empty plinths light up. Then the player selects his items.</summary>
public sealed class PresentationLeaguePopupView : Component
{
    const float timeAnimation = 3;

    UIDivisionLeague uiDivisionLeague = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("presentation").FillParent();
        // blocks taps, because a page opened now would leave the player in the hall without any buttons
        home.Child("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var emblem = home.Picture(null, 150);
        emblem.Object.PinAt(new(0.5f, 1), new(150), new(0, -96));
        var name = home.Text("", Theme.TextOnColour(40, Theme.Ink) with { Wraps = false });
        name.Object.PinAt(new(0.5f, 1), new(800, 54), new(0, -246));
        home.Text(GetText("group_found"), Theme.TextOnPicture with { Size = 24 }).Object.PinAt(new(0.5f, 0), new(900, 40), new(0, 70));
        var view = home.Add<PresentationLeaguePopupView>(one => one.uiDivisionLeague = home.Add<UIDivisionLeague>(division =>
            (division.divisionIcon, division.divisionNameText) = (emblem, name)));
        var fade = home.Fade(0.4f);
        var page = home.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(view.OnEnterPage);
        page.onExitPage.Add(view.StopAllRoutines);
        return page;
    }

    void OnEnterPage()
    {
        uiDivisionLeague.Fill(DataContainers.Get<RuntimeLeagueScriptable>().Data.playerLeague?.GetCurrentDivision());
        StartRoutine(Present());
    }

    static IEnumerator Present()
    {
        var menu = LeagueMenuController.Current;
        menu?.hall.LightPlinths(true);
        HelperCore.TriggerAudio("league_lights");
        yield return new WaitSeconds(timeAnimation);
        RuntimeLeagueData.Local.showedLeaguePresentation = true;
        menu?.hall.LightPlinths(false);
        Send(new TriggerClosePopup(closeAllPopups: true));
        menu?.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
    }
}
