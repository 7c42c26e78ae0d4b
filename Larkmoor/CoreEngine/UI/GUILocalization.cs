namespace Larkmoor;

/// <summary>Shows a text or picture in the player's language.</summary>
public sealed class GUILocalization : MonoBehaviourEx;
