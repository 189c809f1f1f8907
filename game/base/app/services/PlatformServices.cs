using Vantor.Ads;

namespace Vantor;

/// <summary>The platform's services that the game uses. They are set when the game starts.</summary>
public sealed class PlatformServices
{
    public IGamesService Games = null!;
    public ISocialService Social = new NoSocialService();
    public IEventAnalyticsService Events = new NoAnalyticsService();
    public IAttributionService Attribution = new NoAnalyticsService();

    /// <summary>Creates the view of a survey under a parent.</summary>
    public Func<SceneObject, ISurveyView> Surveys = static _ => throw new NotSupportedException("Nobody conducts surveys");
    public IPaymentService Payments = null!;
    public IAdService Ads = null!;
}
