using Vantor.App;

namespace Vantor;

/// <summary>The packing list of each box.</summary>
public sealed class BoxesWays : IPageWays
{
    public IEnumerable<PageWay> Ways => ((string[])["bronze_box", "silver_box", "gold_box"]).Select(static box => new PageWay($"{box} list", () =>
    {
        Send(new TriggerMysteryBoxInfo(box));
        return Task.CompletedTask;
    }));
}
