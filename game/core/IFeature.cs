namespace Vantor.App;

/// <summary>Registers the scenes, pages, templates and containers of one feature. All implementations are found automatically, so a feature is added or removed
/// with its folder.</summary>
public interface IFeature
{
    void AddTo(World world);
}
