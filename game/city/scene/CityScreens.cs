using Engine;
using Oskel.Events;
using Oskel.UI;

namespace Vantor;

/// <summary>The pages that lie over the city. Features add theirs when the game begins; each loading of the scene makes them anew.</summary>
public sealed class CityScreens : Component
{
    /// <summary>Below the screens of the start, which can cover everything.</summary>
    const int order = 100;

    sealed class Plan
    {
        public readonly OrderedDictionary<string, Func<SceneObject, UIBasePage>> Pages = [];
    }

    /// <param name="name">One page of each name; a later one takes the place of an earlier.</param>
    public static void Add(World world, string name, Func<SceneObject, UIBasePage> build) => world.Slot<Plan>().Pages[name] = build;

    protected override void OnCreated()
    {
        var canvas = Canvas.Create("city pages", order, Object).Object;
        var pages = World.Slot<Plan>().Pages.Values.Select(build => build(canvas)).ToList();
        canvas.Add<UIPagesController>(controller => (controller.listenToGlobalEvents, controller.controlledPages) = (true, pages));
    }

    protected override void OnStarted() => EventManager.Instance.DispatchEvent(new TriggerChangePage(CityPages.Main));
}
