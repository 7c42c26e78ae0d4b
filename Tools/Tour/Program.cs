using System.Globalization;
using Tour;

// Plays the game as a new player would, in a window and with the mouse, and shows what there was to be seen.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (Order.Parse(args) is not { } order)
{
    Console.Error.WriteLine(Order.Usage);
    return 2;
}
return order.Day is null ? new Guide(order, args).Lead() : Plans.Play(order);
