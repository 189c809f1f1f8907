namespace Vantor;

public static class WorkshopTextExtensions
{
    extension(Texts)
    {
        public static string Workshops => "WorkshopsLocalization";
    }
}
