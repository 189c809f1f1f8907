namespace Vantor.App;

/// <summary>Registers the scenes, pages, templates and data containers of one feature. All implementations are found automatically.
/// To add or remove a feature, it is enough to add or remove its folder.</summary>
public interface IFeature
{
    void AddTo(World world);
}
