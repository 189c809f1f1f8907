namespace Vantor;

public static class WorkshopTextExtensions
{
    extension(TextTables)
    {
        public static string Workshops => "WorkshopsLocalization";
    }
}
